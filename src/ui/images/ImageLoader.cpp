/*
 * Fills a layout's place with a picture in two stages: load() shows what is at hand, either a
 * known picture or the blank avatar, and starts a request only for an unknown address. The answer
 * arrives in onComplete(), which stores the bitmap for all loaders of the run and shows it through
 * createImage(). There each picture is cropped and gets a texture of its own, which removeImage()
 * releases again. A loader has at most one request at a time.
 */
#include "ui/images/ImageLoader.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/PictureRequest.h"
#include "ui/images/TesselTool.h"

#include <algorithm>
#include <unordered_map>

namespace game {

namespace {

/// What the networks give for somebody without a photo.
constexpr std::string_view STOCK_PICTURES[] = {
    "http://vk.example.com/images/camera_100.gif", "https://vk.example.com/images/camera_100.gif",
    "http://vk.example.com/images/camera_100.png", "https://vk.example.com/images/camera_100.png",
    "https://ok.example.com/res/stub_128x96.gif",
};

struct Pictures {
    std::unordered_map<std::string, Bitmap> downloaded; ///< by address
    std::optional<Bitmap> blank; ///< kept, because reading pixels back stalls the frame and a list needs it many times
};

Bitmap blankAvatar() {
    std::optional<Bitmap>& kept = runState<Pictures>().blank;
    if (kept)
        return *kept;
    const Ref<DisplayObject> art = TesselAssets::instance().getImage("BlankAvatar");
    const Bitmap picture = TesselTool::drawToBitmap(*art);
    // Art that is not an Image is used for this call only, so the next call asks for the art
    // again.
    if (art.as<Image>())
        kept = picture;
    return picture;
}

/// The largest part of the picture that has these proportions.
Bitmap middleOf(const Bitmap& picture, double width, double height) {
    // The number of picture pixels for one unit of the place. A 200 x 100 picture for a 50 x 50
    // place gives min(4, 2) = 2, so a crop of 100 x 100 is taken from x = 50, y = 0.
    const double k = std::min(picture.width() / width, picture.height() / height);
    Bitmap crop(std::max(1, toInt32(roundHalfUp(width * k))), std::max(1, toInt32(roundHalfUp(height * k))));
    const int left = (picture.width() - crop.width()) / 2;
    const int top = (picture.height() - crop.height()) / 2;
    crop.copy(picture, {double(left), double(top), double(crop.width()), double(crop.height())}, 0, 0);
    return crop;
}

} // namespace

ImageLoader::ImageLoader(DisplayObject* container, double scale, int ellipseSize)
    : BaseControl(container), _imageHolder(make<Sprite>()), _scaleImage(scale), _ellipseSize(ellipseSize) {}

ImageLoader::~ImageLoader() = default;

void ImageLoader::initialize() {
    getParent()->addAt(_imageHolder, 0);
}

void ImageLoader::dispose() {
    Log::add("[ImageLoader]::dispose");
    BaseControl::dispose();
}

void ImageLoader::destroy() {
    clear();
}

void ImageLoader::clear() {
    dropRequest();
    removeImage();
}

std::optional<Bitmap> ImageLoader::getAvatarBitmapData(const std::string& url) {
    const auto& downloaded = runState<Pictures>().downloaded;
    const auto found = downloaded.find(url);
    return found == downloaded.end() ? std::nullopt : std::optional(found->second);
}

// Fetching

void ImageLoader::load(const std::string& url) {
    if (ended())
        return;
    // Comes before every way out below, so that a late answer for the former address cannot
    // replace the picture shown now.
    dropRequest();
    if (url.empty() || std::ranges::count(STOCK_PICTURES, url) > 0)
        return createImage(blankAvatar());
    if (const std::optional<Bitmap> known = getAvatarBitmapData(url)) {
        _isLoaded = true;
        return createImage(*known);
    }
    createImage(blankAvatar()); // rather than somebody else for as long as the network takes
    _request = make<PictureRequest>(url);
    _request->on(HttpEvent::COMPLETE, this, &ImageLoader::onComplete);
    _request->on(HttpEvent::IO_ERROR, this, &ImageLoader::onError);
    _request->on(HttpEvent::SECURITY_ERROR, this, &ImageLoader::onError);
    _request->send();
}

void ImageLoader::onComplete(HttpEvent& event) {
    _isLoaded = true;
    if (event.bitmap) {
        // The address is read from the request, so this has to happen before dropRequest().
        runState<Pictures>().downloaded[_request->url] = *event.bitmap;
        createImage(*event.bitmap);
    }
    dropRequest();
    // Raised last, with the request already gone: a listener may call load() again, and a drop
    // after this would stop its new request.
    raise(UIControlEvent::ON_COMPLETE);
}

void ImageLoader::onError(HttpEvent& event) {
    // Nothing is tried again here, and the blank avatar that load() put up stays.
    Log::e("[ImageLoader]::onError - " + event.message, stackTrace());
    dropRequest();
}

void ImageLoader::dropRequest() {
    discard(_request);
}

// Showing

void ImageLoader::createImage(const Bitmap& picture) {
    removeImage();
    if (width() <= 0 || height() <= 0 || picture.empty())
        return;
    Bitmap crop = middleOf(picture, width(), height());
    // Corners are cut in the crop's pixels and shrink along with it: a diameter of 20 on a crop
    // 200 wide looks like 10 in a place 100 wide.
    if (_ellipseSize > 0)
        crop.roundCorners(_ellipseSize, _ellipseSize);
    _image = make<Image>(make<Texture>(crop));
    _image->setSmoothing(Smoothing::Trilinear); // a photo is often several times as large as its place
    _imageHolder->add(_image);
    if (_ellipseSize > 0) {
        _image->setWidth(width());
        _image->setHeight(height());
    } else {
        invalidateSize();
    }
}

void ImageLoader::removeImage() {
    if (!_image)
        return;
    // createImage() made this texture for this image alone. It is reached through the image and so
    // has to go first; the stored bitmaps are not touched.
    _image->texture()->dispose();
    discard(_image);
}

void ImageLoader::invalidateSize() {
    if (!_image)
        return;
    _image->centerPivot();
    // With a place 100 wide, a texture of 200 and a _scaleImage of 1.2 the factor is 0.6: the
    // picture is 120 wide and reaches 10 beyond each side.
    _image->setScaleX(width() / _image->texture()->width() * _scaleImage);
    _image->setScaleY(height() / _image->texture()->height() * _scaleImage);
    _image->setPosition(Point{width() / 2, height() / 2} + _offset);
}

void ImageLoader::setPosition(int x, int y) {
    _offset = {double(x), double(y)};
    if (_image)
        _image->setPosition(_offset);
}

} // namespace game
