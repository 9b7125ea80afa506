#pragma once

/// A bell that swings, cracks, and carries a number on its bone "Text".
inline constexpr const char* BELL = R"({ "frameRate": 30,
  "armatures": [ {
    "name": "Bell",
    "bones": [
      { "name": "body", "y": -40 },
      { "name": "Text", "parent": "body", "x": 6, "y": 20 } ],
    "slots": [
      { "name": "body", "bone": "body", "pictures": [
        { "texture": "bell_whole", "pX": 30, "pY": 4 },
        { "texture": "bell_cracked", "pX": 30, "pY": 4 } ] },
      { "name": "Text", "bone": "Text" } ],
    "movements": [
      { "name": "Idle", "frames": 60, "loop": true,
        "bones": { "body": [ { "f": 0, "r": -10, "ease": "easeInOut" },
                             { "f": 30, "r": 10, "ease": "easeInOut" },
                             { "f": 60, "r": -10 } ] } },
      { "name": "Crack", "frames": 15, "fadeInTime": 0.1,
        "bones": { "body": [ { "f": 0, "sx": 1, "sy": 1, "ease": "easeOutBack" },
                             { "f": 9, "sx": 1.2, "sy": 0.8 },
                             { "f": 15, "sx": 1, "sy": 1 } ] },
        "slots": { "body": [ { "f": 0, "picture": 0, "a": 1, "color": "#FFFFFF" },
                             { "f": 9, "picture": 1, "color": "#FF8080" },
                             { "f": 15, "a": 0.5, "color": "#FFFFFF" } ] } } ] } ] })";

/// The whole bell is the left half of the image, the cracked one the right.
inline constexpr const char* BELL_ATLAS = R"(<TextureAtlas imagePath="Bells.png">
  <region name="bell_whole" x="0" y="0" w="60" h="70"/>
  <region name="bell_cracked" x="64" y="0" w="50" h="70"/>
</TextureAtlas>)";
