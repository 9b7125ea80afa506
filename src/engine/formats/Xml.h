#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace eng {

/// An element of an XML document with all that it holds: a plain value.
class XmlNode {
public:
    struct Attribute {
        std::string name;
        std::string value;
    };

    XmlNode() = default;
    XmlNode(std::string name, std::vector<Attribute> attributes, std::vector<XmlNode> children, std::string text);

    const std::string& name() const { return _name; }
    /// The text directly inside the element, CDATA included, trimmed.
    const std::string& text() const { return _text; }

    // Attributes, in the document's order.
    const std::vector<Attribute>& attributes() const { return _attributes; }
    bool hasAttr(std::string_view name) const { return findAttr(name); }
    /// "" when it is missing.
    const std::string& attr(std::string_view name) const;
    /// The fallback when it is missing or no finite number.
    double numberAttr(std::string_view name, double fallback = 0) const;

    // Elements inside, in the document's order.
    const std::vector<XmlNode>& children() const { return _children; }
    /// The first of that name, or none.
    const XmlNode* child(std::string_view name) const;

private:
    const Attribute* findAttr(std::string_view name) const;

    std::string _name;
    std::vector<Attribute> _attributes;
    std::vector<XmlNode> _children;
    std::string _text;
};

/// The root element of a UTF-8 document. Throws `FormatError` when the document is malformed, declares a document type
/// or is more than 512 elements deep.
XmlNode parseXml(std::string_view text);

} // namespace eng
