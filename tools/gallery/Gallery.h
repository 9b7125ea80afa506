#pragma once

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
    struct Choice {
        std::set<std::string> names; ///< of families and packs; none means all
        std::string colour;          ///< empty for all six
    };

    Gallery(std::string contentFolder, Choice choice);

    /// False when something was missing, logged an error or never ended.
    bool draw();

private:
    bool chosen(const std::string& name) const { return _choice.names.empty() || _choice.names.contains(name); }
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
    Choice _choice;
    std::map<std::string, std::string> _packOfAtlas;
    std::map<std::string, Ref<AssetManagerZip>> _packs; ///< each by itself, since dialogs repeat each other's names
    bool _faultless = true;
};

} // namespace game
