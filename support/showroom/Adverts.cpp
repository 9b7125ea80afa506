#include "showroom/Adverts.h"

#include "engine/formats/Json.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/net/Http.h"

namespace game::Showroom {

Value sampleOffer() {
    return parseJson(R"({"id": "spring", "title": "Spring brewing", "steps": [
        {"id": "spring-4", "quest": "level", "count": 4, "prize": [{"type": "coins", "count": 25}]},
        {"id": "spring-5", "quest": "level", "count": 5, "prize": [
            {"type": "coins", "count": 40}, {"type": "booster_18", "count": 2}, {"type": "lives", "count": 1}]},
        {"id": "spring-30", "quest": "level", "count": 30, "prize": [{"type": "lives", "count": 2}]}]})");
}

Value sampleBanner(int width, int height) {
    constexpr const char* PICTURE = "http://adverts.test/knobel.png";
    constexpr Argb TILES[] = {0xFFFF6B6B, 0xFFFFD84E, 0xFF5BD68A, 0xFF58B7FF, 0xFFC58BFF};
    constexpr int PITCH = 140;
    Bitmap board(width, height, 0xFF2B2157);
    for (int row = 0; row < height / PITCH; ++row)
        for (int column = 0; column < width / PITCH; ++column)
            board.fillRoundRect(width % PITCH / 2 + column * PITCH + 12, height % PITCH / 2 + row * PITCH + 12,
                                PITCH - 24, PITCH - 24, 50, 50, TILES[(column + 2 * row) % std::size(TILES)]);
    http().route(PICTURE, HttpReply{.body = encodePng(board)});
    return Value::object({{"title", "Knobel Mix"}, {"image", PICTURE}, {"link", "market://details?id=knobel"}});
}

} // namespace game::Showroom
