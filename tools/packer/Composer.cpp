/*
 * Turns the description of a picture into one SVG text. compose() loads the source and edits the
 * tree in place: colour, view, part, moves, and the palette last. The includes are resolved before
 * all that, so the later steps also reach parts and groups that come from included files. The tree
 * lives for one call only, and nothing is written back to the source.
 */
#include "packer/Composer.h"

#include "packer/Art.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <pugixml.hpp>
#include <set>
#include <sstream>

namespace packer {

namespace {

using Node = pugi::xml_node;

/// The elements that an XPath finds from a node, in the order of the document.
std::vector<Node> select(Node from, const std::string& path) {
    pugi::xpath_node_set found = from.select_nodes(path.c_str());
    found.sort();
    std::vector<Node> nodes;
    for (const pugi::xpath_node& one : found)
        nodes.push_back(one.node());
    return nodes;
}

void set(Node node, const char* attribute, const std::string& value) {
    (node.attribute(attribute) ? node.attribute(attribute) : node.append_attribute(attribute)) = value.c_str();
}

// Appends to the style that is there, because the last of several `display` declarations wins. A
// later call thus overrides an earlier one.
void show(Node node, bool shown) {
    set(node, "style", node.attribute("style").value() + std::string(shown ? ";display:inline" : ";display:none"));
}

// The numbers must be separated by white space. A missing attribute reads as empty text and
// throws; what follows the last number is ignored.
template <std::size_t COUNT>
std::array<double, COUNT> numbers(Node node, const char* attribute) {
    std::istringstream text(node.attribute(attribute).value());
    std::array<double, COUNT> result{};
    for (double& number : result)
        if (!(text >> number))
            throw std::runtime_error(std::string(attribute) + " needs " + std::to_string(COUNT) + " numbers");
    return result;
}

template <typename... Numbers>
std::string printed(const char* format, Numbers... numbers) {
    std::array<char, 256> text{};
    std::snprintf(text.data(), text.size(), format, numbers...);
    return text.data();
}

// Puts a copy of the included file's root element in the place of each include. Paths count from
// the folder of the including file. The recursion resolves nested includes before the copy is
// made, and the depth stops files that include each other.
pugi::xml_document loadWithIncludes(const Path& file, int depth = 0) {
    constexpr int DEEPEST = 16;
    if (depth > DEEPEST)
        throw std::runtime_error(file.string() + " includes itself");
    pugi::xml_document document;
    if (const auto result = document.load_file(file.c_str()); !result)
        throw std::runtime_error(file.string() + ": " + result.description());
    for (Node include : select(document, "//xi:include")) {
        const auto included = loadWithIncludes(file.parent_path() / include.attribute("href").value(), depth + 1);
        include.parent().insert_copy_before(included.document_element(), include);
        include.parent().remove_child(include);
    }
    return document;
}

/// The first class of a source is its colour; the further ones stay.
void tint(Node root, const std::string& colour) {
    // `red big` tinted with `blue` becomes `blue big`. With one class or none, find() gives npos,
    // which min() turns into the length, so nothing of the old text is left.
    const std::string own = root.attribute("class").value();
    set(root, "class", colour + own.substr(std::min(own.find(' '), own.size())));
}

/// Leaves one part, without the shadow of the whole.
void isolate(Node root, const std::string& name) {
    const std::vector<Node> parts = select(root, ".//*[@data-pivot]");
    const auto part =
        std::find_if(parts.begin(), parts.end(), [&](Node n) { return n.attribute("id").value() == name; });
    if (part == parts.end())
        throw std::runtime_error("there is no part " + name);
    const std::vector<Node> inside = select(*part, ".//*");
    // Kept are the part, all inside it and its ancestors below the root. An ancestor can be a part
    // too, and hiding it would hide the wanted one with it.
    std::set<Node> kept(inside.begin(), inside.end());
    for (Node node = *part; node != root; node = node.parent()) {
        kept.insert(node);
        show(node, true);
    }
    // Only other parts are hidden. Elements that lie outside every part stay as they are.
    for (Node other : parts)
        if (!kept.contains(other))
            show(other, false);
    for (Node group : root.children("g"))
        group.remove_attribute("filter");
}

// The spaces around the list and the name let `.arm` find the class `arm` in `left arm` but not in
// `armour`. An id is compared whole.
std::vector<Node> groupsNamed(Node root, const std::string& name) {
    if (name.starts_with('.'))
        return select(root, ".//g[contains(concat(' ', @class, ' '), ' " + name.substr(1) + " ')]");
    return select(root, ".//g[@id='" + name + "']");
}

// Without a pivot of its own a group turns around the middle of the viewBox: `0 0 200 100` gives
// 100 and 50.
std::array<double, 2> pivotOf(Node group, Node root) {
    if (group.attribute("data-pivot"))
        return numbers<2>(group, "data-pivot");
    const auto [x, y, width, height] = numbers<4>(root, "viewBox");
    return {x + width / 2, y + height / 2};
}

/// A new group around all that a group holds, so that the group's own transform and filter stay outside.
Node wrapChildren(Node group) {
    // The new group is the last child, so the others move into it from the front until it is the
    // only one left. That keeps the order in which they are painted.
    Node inner = group.append_child("g");
    while (group.first_child() != inner)
        inner.append_move(group.first_child());
    return inner;
}

void pose(Node root, const GroupMove& move, int moment) {
    const int number = moment + 1;
    const bool shown = move.first <= number && number <= move.last;
    // The share of the range that has passed, moved by the phase and wrapped into 0 to 1, without
    // 1 itself. For pictures 1 to 8, number 3 and phase 0.9 it is 2 / 8 + 0.9 = 1.15, so `t` is
    // 0.15. Dividing by the count, not by the last step, keeps the last picture from repeating the
    // first.
    const double passes = double(number - move.first) / (move.last - move.first + 1) + move.phase;
    const double t = passes - std::floor(passes);
    for (Node group : groupsNamed(root, move.name)) {
        show(group, shown);
        if (!shown)
            continue;
        const auto [x, y] = pivotOf(group, root);
        const double size = move.s.at(t);
        // The transform works from right to left: the pivot goes to the origin, the content is
        // scaled and turned there, then it goes back with the shift added. A second move of the
        // same group puts its wrapper around the first one.
        Node inner = wrapChildren(group);
        set(inner, "opacity", printed("%.3f", std::clamp(move.a.at(t), 0.0, 1.0)));
        set(inner, "transform",
            printed("translate(%.2f %.2f)rotate(%.2f)scale(%.4f %.4f)translate(%g %g)", x + move.x.at(t),
                    y + move.y.at(t), move.r.at(t), size * move.sx.at(t), size * move.sy.at(t), -x, -y));
    }
}

} // namespace

std::string compose(const Picture& picture, const std::string& palette) {
    const pugi::xml_document document = loadWithIncludes(picture.source);
    Node root = document.document_element();
    if (!picture.colour.empty())
        tint(root, picture.colour);
    // Has to come before the moves, since pivotOf() may read the viewBox.
    if (!picture.view.empty())
        set(root, "viewBox", picture.view);
    if (!picture.part.empty())
        isolate(root, picture.part);
    // Comes after isolate(), so that a group which is hidden at this moment stays hidden even if
    // isolate() has shown it.
    if (picture.move)
        for (const GroupMove& group : picture.move->groups)
            pose(root, group, picture.moment);
    // As the first child, the palette gives way to equally specific rules in a later style element
    // of the source.
    root.prepend_child("style").text() = palette.c_str();

    std::ostringstream svg;
    // Raw, because indentation would add white space, which can show inside text. Drawer also
    // makes the cache path from this output, so any change to it has the pictures drawn again.
    root.print(svg, "", pugi::format_raw);
    return std::move(svg).str();
}

} // namespace packer
