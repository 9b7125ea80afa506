#pragma once

#include "engine/display/Image.h"
#include "engine/graphics/Bitmap.h"
#include "ui/controls/BaseControl.h"

namespace eng {
class HttpEvent;
class PictureRequest;
} // namespace eng

namespace game {

/// Shows a picture from the network at the back of a layout's container: its middle, cut to the container's
/// proportions. The blank avatar stands in until a download has ended, and for no address, a network's stock picture
/// and a failed download. Every picture is downloaded once in a run.
class ImageLoader : public BaseControl {
public:
    /// `scale` enlarges a picture without round corners about its middle. `ellipseSize` is the diameter of the corners,
    /// in pixels of the picture.
    explicit ImageLoader(DisplayObject* container, double scale = 1, int ellipseSize = 0);
    ~ImageLoader() override;
    void dispose() override;

    /// Raises ON_COMPLETE when a download has succeeded; not for a picture that was known, which is there at once.
    void load(const std::string& url);
    /// Stops a download and takes the picture away.
    void clear();
    /// Whether it has ever had a picture from the network.
    bool isLoaded() const { return _isLoaded; }

    Image* image() const { return _image; }
    void setPosition(int x, int y);

    static std::optional<Bitmap> getAvatarBitmapData(const std::string& url);

protected:
    void initialize() override;
    void destroy() override;
    void invalidateSize() override;

private:
    void onComplete(HttpEvent& event);
    void onError(HttpEvent& event);
    void createImage(const Bitmap& picture);
    void removeImage();
    void dropRequest();

    Ref<Sprite> _imageHolder;
    Ref<Image> _image;
    Ref<PictureRequest> _request;
    double _scaleImage;
    int _ellipseSize;
    Point _offset;
    bool _isLoaded = false;
};

} // namespace game
