#pragma once

#include "Choice.h"
#include "Film.h"
#include "Inventory.h"
#include "assets/AssetManagerZip.h"

#include <map>
#include <set>
#include <string>
#include <vector>

namespace game {

/// Loads the packs as the game does, and writes sheets of what is in them into the storage.
class Gallery {
public:
    /// Of the families and packs that are chosen; without a colour, in all six.
    Gallery(std::string contentFolder, const Choice& choice, const std::string& colour);

    /// False when something was missing, logged an error or never ended.
    bool draw();

private:
    bool hasChosenColour(const std::string& name) const;
    void complain(const std::string& fault);

    void drawFamily(const std::string& family, const Value& pictures);
    Ref<Texture> textureOf(const Value& picture);
    AssetManagerZip& pack(const std::string& name);

    void drawBoard();
    std::vector<Film> movementsOf(const std::string& pack) const;
    std::vector<Film> sequencesOf(const std::string& pack) const;
    void drawFilms(const std::string& name, const std::vector<Film>& films);

    Inventory _inventory;
    const Choice& _choice;
    std::string _colour;
    std::map<std::string, std::string> _packOfAtlas;
    std::set<std::string> _loosePacks;                  ///< folders instead of archives
    std::map<std::string, Ref<AssetManagerZip>> _packs; ///< each by itself, since dialogs repeat each other's names
    bool _faultless = true;
};

} // namespace game
