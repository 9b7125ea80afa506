/*
 * Checks that the project's Markdown pages point only at things that exist. Each page is searched
 * twice, for links with their anchors and for source paths named in the text, and each find is
 * looked up on disk.
 */
#include "kit/Folders.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

namespace {

namespace fs = std::filesystem;

std::string textOf(const fs::path& file) {
    std::ifstream source(file);
    return {std::istreambuf_iterator<char>(source), {}};
}

/// Whether a link's "#a-new-place" leads to the heading "### A new place".
bool hasHeading(const fs::path& page, const std::string& anchor) {
    std::istringstream lines(textOf(page));
    for (std::string line; std::getline(lines, line);) {
        // Spells a heading as its anchor: "## What's new?" becomes "-whats-new", the dash coming
        // from the blank behind the signs.
        std::string spelled;
        for (const unsigned char letter : line)
            if (std::isalnum(letter) || letter == '-' || letter == ' ')
                spelled += letter == ' ' ? '-' : static_cast<char>(std::tolower(letter));
        if (line.starts_with('#') && spelled == "-" + anchor.substr(1))
            return true;
    }
    return false;
}

void expectSound(const fs::path& page, const fs::path& root) {
    // A colon ends the match, so web addresses are skipped. An empty first group means an anchor
    // in the same page.
    const std::regex link(R"(\]\(([^):#]*)(#[^)]*)?\))");
    // The last character must be a letter, digit, underscore or slash, so "src/a.cpp." is looked
    // up without its full stop.
    const std::regex path(R"((^|[^\w./-])((src|support|tests|tools|content|bench|docs)/[\w./-]*[\w/]))");
    const std::string text = textOf(page);
    for (std::sregex_iterator it(text.begin(), text.end(), link), end; it != end; ++it) {
        const fs::path target = (*it)[1].length() ? page.parent_path() / (*it)[1].str() : page;
        EXPECT_TRUE(fs::exists(target) && (!(*it)[2].matched || hasHeading(target, (*it)[2]))) << page << it->str();
    }
    for (std::sregex_iterator it(text.begin(), text.end(), path), end; it != end; ++it)
        EXPECT_TRUE(fs::exists(root / (*it)[2].str()) || fs::exists(page.parent_path() / (*it)[2].str()))
            << page << " names " << (*it)[2];
}

TEST(Pages, NameOnlyWhatIsThere) {
    const fs::path root = kit::sourceFolder();
    expectSound(root / "README.md", root);
    for (const char* folder : {"docs", "content", "tools", "bench"})
        for (const auto& entry : fs::recursive_directory_iterator(root / folder))
            if (entry.path().extension() == ".md")
                expectSound(entry.path(), root);
}

} // namespace
