#pragma once

#include "engine/display/Sprite.h"
#include "engine/skeleton/Armature.h"
#include "engine/text/TextField.h"

#include <vector>

/// A small scene made of the game's art with the engine alone: a board of bottles and frogs, a swinging bell, falling
/// stars, a line in each of the game's languages, and a button that rings the bell.
class Showcase : public eng::Sprite {
protected:
    void made() override;

private:
    void addBoard();
    eng::Ref<eng::DisplayObject> makeFrog(std::string_view armature);
    void addBell();
    void addStars();
    void addGreetings();
    void addButton();
    void ring();

    eng::Ref<eng::Armature> _bell;
    eng::Ref<eng::TextField> _counter;
    std::vector<eng::Ref<eng::DisplayObject>> _bottles;
    std::vector<eng::Ref<eng::Armature>> _frogs;
    int _rings = 0;
};
