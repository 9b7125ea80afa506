/*
 * Brings avatars from the network into their containers through one queue for the whole run.
 * loadAva() lays a placeholder down, then shows a texture that is already known or queues a
 * download; the finished bitmap is cut square, stored under the address that was asked for, and
 * faded in. When the fade ends, clearBehind() takes away what the avatar has covered. addLoading()
 * uses the same queue but stores nothing.
 */
#include "ui/images/ImageLoaderA.h"

#include "core/config/IpManager.h"
#include "core/log/Log.h"
#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "engine/display/Quad.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/PictureRequest.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"

#include <deque>
#include <unordered_map>

namespace game {

namespace {

constexpr int MAX_ATTEMPTS = 3;
constexpr double RETRY_MS = 1000;
constexpr double FADE_SECONDS = 0.2;
constexpr Color PLACEHOLDER_COLOR = 0x8A8CB6;
constexpr std::string_view STICKER = "Vip";

using OnPicture = std::function<void(const std::optional<Bitmap>&)>;

class DownloadQueue : public Object {
public:
    void add(std::string url, OnPicture callback, Object* owner) {
        // An exception from the callback ends here. If it got through, finishFirst() would not
        // reach pop_front(), and the downloads behind would never start.
        const auto logged = [url, callback = std::move(callback)](const std::optional<Bitmap>& picture) {
            try {
                if (callback)
                    callback(picture);
            } catch (const std::exception& error) {
                Log::e("[ImageLoaderA]", "Error load URL - " + url, std::string(", e.message: ") + error.what());
            }
        };
        _waiting.push_back({url, {logged, owner}});
        // Only an empty queue needs a start; otherwise finishFirst() gets to this download in its
        // turn.
        if (_waiting.size() == 1)
            startFirst();
    }

private:
    struct Download {
        std::string url;
        Callback<const std::optional<Bitmap>&> callback;
        int errors = 0;
    };

    void startFirst() {
        _request = make<PictureRequest>(_waiting.front().url);
        _request->on(HttpEvent::COMPLETE, this, [this](HttpEvent& event) { finishFirst(event.bitmap); });
        _request->on(HttpEvent::IO_ERROR, this, &DownloadQueue::onError);
        _request->on(HttpEvent::SECURITY_ERROR, this, &DownloadQueue::onError);
        _request->send();
    }

    void onError(HttpEvent& event) {
        Log::e("[ImageLoaderA]", "::onError: " + event.message);
        // The first and second errors each lead to another attempt after a second, and the third
        // gives up. The download stays at the front meanwhile, so all the others wait for it.
        if (++_waiting.front().errors < MAX_ATTEMPTS)
            after(
                RETRY_MS, [this] { startFirst(); }, this);
        else
            finishFirst(std::nullopt);
    }

    void finishFirst(const std::optional<Bitmap>& picture) {
        // Popped only after the callback: an add() from inside it then finds the queue occupied
        // and does not start a second request. The deque keeps the running entry in place while
        // others are pushed behind it.
        _waiting.front().callback(picture);
        _waiting.pop_front();
        if (!_waiting.empty())
            startFirst();
    }

    std::deque<Download> _waiting; ///< the first one is running
    Ref<PictureRequest> _request;
};

struct Avatars {
    std::unordered_map<std::string, Ref<Texture>> byAddress;
};

// The longer side is cut equally at both ends: 200 x 100 gives a side of 100, drawn from x = -50.
// Transparent parts come out white.
Ref<Texture> squareOf(const Bitmap& picture) {
    const int side = std::min(picture.width(), picture.height());
    Bitmap square(side, side, withAlpha(WHITE, 1));
    square.draw(picture, (side - picture.width()) / 2, (side - picture.height()) / 2, picture.width(), picture.height(),
                false);
    return make<Texture>(square);
}

void addPlaceholder(Sprite* container) {
    if (container && container->count() > 0 && container->at(0)->width() > 0)
        container->add(make<Quad>(container->at(0)->width(), container->at(0)->height(), PLACEHOLDER_COLOR));
}

/// Only what lies behind the avatar goes, so that one which came meanwhile stays.
void clearBehind(Image& avatar) {
    Sprite* container = avatar.parent();
    if (!container)
        return;
    // Runs downwards, so that a child which goes does not shift those still to be visited. The
    // avatar then moves to the back, which leaves a kept "Vip" in front of it.
    for (int index = container->indexOf(&avatar) - 1; index >= 0; --index) {
        if (DisplayObject* child = container->at(index); child->name() != STICKER) {
            scheduler().removeTweens(child);
            child->dispose();
        }
    }
    container->setIndex(&avatar, 0);
}

Ref<Image> showAvatar(const std::string& url, Texture* texture, Sprite* container) {
    const auto avatar = make<Image>(texture);
    avatar->setName(url);
    avatar->setSmoothing(Smoothing::Trilinear);
    avatar->setAlpha(0);
    Tween* fade = tween(avatar, FADE_SECONDS)->to("alpha", 1)->owner(avatar);
    if (container) {
        // The size is read before the avatar is added, while only the earlier children can count
        // towards it.
        avatar->setWidth(container->width());
        avatar->setHeight(container->height());
        container->add(avatar);
        fade->onDone([avatar = avatar.get()] { clearBehind(*avatar); });
    }
    return avatar;
}

} // namespace

void ImageLoaderA::loadAva(const std::string& url, Sprite* container, std::function<void(Image*)> onDone,
                           Object* owner) {
    addPlaceholder(container);
    const Callback<Texture*> show([url, container, onDone = Callback<Image*>(std::move(onDone), owner)](
                                      Texture* texture) { onDone(showAvatar(url, texture, container)); },
                                  container);

    // The lookup leaves an empty entry for a new address, which counts as unknown. A failed
    // download does not fill it, so a later call tries again.
    if (Texture* known = runState<Avatars>().byAddress[url])
        return show(known);
    // No owner: the picture is worth keeping even when its place has gone.
    addLoading(url, [url, show](const std::optional<Bitmap>& picture) {
        if (!picture)
            return Log::e("[ImageLoaderA]", "Error load URL - " + AvatarLoader::filter(url), ", e.message: no picture");
        show(runState<Avatars>().byAddress[url] = squareOf(*picture));
    });
}

void ImageLoaderA::addLoading(const std::string& url, OnPicture callback, Object* owner) {
    if (!url.empty())
        runState<DownloadQueue>().add(AvatarLoader::filter(url), std::move(callback), owner);
}

// ".gif" counts anywhere in the address, so one with a query behind it is replaced too.
std::string AvatarLoader::filter(const std::string& url) {
    return url.find(".gif") == url.npos ? url : IpManager::imgURL() + "question_a.gif";
}

} // namespace game
