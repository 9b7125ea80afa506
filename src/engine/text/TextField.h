#pragma once

#include "engine/display/DisplayObject.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class TextLayout;

/// A UTF-8 text in a box. It measures as its box and takes touches there, whatever it shows.
///
/// Nothing is laid out before the field is drawn or its text measured. The glyphs are drawn from their outlines at the
/// size that they have on the screen, so text is sharp at every scale.
class TextField : public DisplayObject {
public:
    TextField(double width, double height, std::string text, std::string fontName, double size = 12, Color color = 0,
              bool bold = false);
    ~TextField() override;
    void dispose() override;
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    // What is written, and in which letters.
    const std::string& text() const { return _text; }
    const std::string& fontName() const { return _fontName; }
    /// The wished size; see shownSize().
    double fontSize() const { return _fontSize; }
    Color color() const { return _color; }
    bool bold() const { return _bold; }
    virtual void setText(std::string text);
    virtual void setFontName(std::string name);
    virtual void setFontSize(double size);
    virtual void setColor(Color color);
    virtual void setBold(bool bold);

    /// Glows and shadows, drawn with the glyphs. Each lies behind those before it and begins where they end; a strong
    /// glow is an outline. They may reach over the box and are not measured.
    virtual void setFilters(std::vector<Ref<Filter>> filters);
    const std::vector<Ref<Filter>>& filters() const { return _filters; }

    // How the text lies in the box.
    /// "left", "center" (at first) or "right".
    std::string hAlign() const;
    /// "top", "center" (at first) or "bottom".
    std::string vAlign() const;
    bool wrap() const { return _wrap; }
    bool autoScale() const { return _autoScale; }
    bool autoHeight() const { return _autoHeight; }
    virtual void setHAlign(std::string_view align);
    virtual void setVAlign(std::string_view align);
    virtual void setWrap(bool wrap);
    /// Shrinks the text until it fits, down to size 4; never enlarges it.
    virtual void setAutoScale(bool autoScale);
    /// The height of the box follows the text.
    virtual void setAutoHeight(bool autoHeight);
    /// Both change the box, not the glyphs.
    void setWidth(double width) override;
    void setHeight(double height) override;

    // Measuring; these lay the text out.
    /// The rectangle of the lines, in own coordinates.
    Rect textBounds() const;
    double shownSize() const;

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter& painter) override;

    const TextLayout& layout() const;
    /// Draws the text moved by `shift`.
    void drawText(Painter& painter, Point shift);
    /// Whether line breaks at the end of the text make empty lines.
    virtual bool keepsLastBreaks() const { return false; }

private:
    struct Shown;

    template <class T>
    void change(T& property, T value);
    void changeAlign(std::uint8_t& align, std::string_view name, std::span<const std::string_view> names);
    void changeSide(double& side, double size, double scale);
    double boxHeight() const;

    std::string _text;
    std::string _fontName;
    std::vector<Ref<Filter>> _filters;
    double _boxWidth = 0;
    double _boxHeight = 0;
    double _fontSize = 12;
    Color _color;
    std::uint8_t _hAlign = 1; ///< halves of the free room that lie before the text
    std::uint8_t _vAlign = 1;
    bool _bold;
    bool _wrap = true;
    bool _autoScale = false;
    bool _autoHeight = false;
    mutable bool _stale = true;
    mutable std::unique_ptr<Shown> _shown; ///< layout and glyphs, from the first time that they are needed
};

} // namespace eng
