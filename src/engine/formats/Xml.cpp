#include "engine/formats/Xml.h"

#include "engine/formats/FormatError.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"

#include <algorithm>
#include <pugixml.hpp>

namespace eng {

namespace {

constexpr int MAX_DEPTH = 512;

[[noreturn]] void refuse(std::ptrdiff_t position, const std::string& reason) {
    throw FormatError("Malformed XML at position " + std::to_string(position) + ": " + reason);
}

std::vector<XmlNode::Attribute> attributesOf(pugi::xml_node element) {
    std::vector<XmlNode::Attribute> attributes;
    std::vector<std::string_view> names;
    for (const pugi::xml_attribute attribute : element.attributes()) {
        attributes.push_back({attribute.name(), attribute.value()});
        names.push_back(attribute.name());
    }
    std::sort(names.begin(), names.end());
    if (std::adjacent_find(names.begin(), names.end()) != names.end())
        refuse(element.offset_debug(), "An attribute is given twice");
    return attributes;
}

XmlNode nodeOf(pugi::xml_node element, int depth) {
    if (depth > MAX_DEPTH)
        refuse(element.offset_debug(), "The document is too deep");
    std::vector<XmlNode> children;
    std::string text;
    for (const pugi::xml_node inner : element.children()) {
        if (inner.type() == pugi::node_element)
            children.push_back(nodeOf(inner, depth + 1));
        else
            text += inner.value();
    }
    return {element.name(), attributesOf(element), std::move(children), std::string(trimmed(text))};
}

} // namespace

XmlNode::XmlNode(std::string name, std::vector<Attribute> attributes, std::vector<XmlNode> children, std::string text)
    : _name(std::move(name)), _attributes(std::move(attributes)), _children(std::move(children)),
      _text(std::move(text)) {}

const std::string& XmlNode::attr(std::string_view name) const {
    static const std::string MISSING;
    const Attribute* attribute = findAttr(name);
    return attribute ? attribute->value : MISSING;
}

double XmlNode::numberAttr(std::string_view name, double fallback) const {
    const std::optional<double> number = parseNumber(attr(name));
    return number && std::isfinite(*number) ? *number : fallback;
}

const XmlNode* XmlNode::child(std::string_view name) const {
    for (const XmlNode& node : _children)
        if (node._name == name)
            return &node;
    return nullptr;
}

const XmlNode::Attribute* XmlNode::findAttr(std::string_view name) const {
    for (const Attribute& attribute : _attributes)
        if (attribute.name == name)
            return &attribute;
    return nullptr;
}

XmlNode parseXml(std::string_view text) {
    // Read as a fragment, the parser keeps what stands beside the root, so that it can be refused.
    constexpr unsigned OPTIONS = pugi::parse_default | pugi::parse_doctype | pugi::parse_fragment;
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size(), OPTIONS, pugi::encoding_utf8);
    if (!result)
        refuse(result.offset, result.description());
    const pugi::xml_node root = document.first_child();
    if (root.type() == pugi::node_doctype)
        refuse(root.offset_debug(), "A document type is not allowed");
    if (root.type() != pugi::node_element)
        refuse(0, "The document does not begin with an element");
    if (root.next_sibling())
        refuse(root.next_sibling().offset_debug(), "Something follows the root element");
    return nodeOf(root, 1);
}

} // namespace eng
