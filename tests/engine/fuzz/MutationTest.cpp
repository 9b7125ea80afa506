#include "engine/base/Random.h"
#include "engine/fuzz/Feeder.h"
#include "kit/Folders.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>

using namespace eng;

namespace {

constexpr int MUTATIONS = 2000;

/// The samples by name. Those that once showed a fault are called "fault-…" and need not be sound.
std::map<std::string, std::string> corpusOf(std::string_view format) {
    std::map<std::string, std::string> samples;
    const std::filesystem::path corpus = kit::sourceFolder() + "/tests/engine/fuzz/corpus";
    for (const auto& entry : std::filesystem::directory_iterator(corpus / format)) {
        std::ifstream file(entry.path(), std::ios::binary);
        samples[entry.path().filename()].assign(std::istreambuf_iterator<char>(file), {});
    }
    return samples;
}

/// Damages files as disks, networks and careless tools do; the same way on every run.
class Mutator {
public:
    std::string damaged(std::string file) {
        for (size_t edits = 1 + below(3); edits > 0 && !file.empty(); --edits)
            edit(file, below(file.size()), 1 + below(16));
        return file;
    }

private:
    void edit(std::string& file, size_t place, size_t length) {
        switch (below(8)) {
        case 0: file.resize(place); break;
        case 1: file.erase(place, length); break;
        case 2: file.insert(place, file.substr(below(file.size()), length * 4)); break;
        case 3: file.replace(place, 4, 4, "\x00\x7F\x80\xFF"[below(4)]); break;
        case 4:
        case 5: file[place] = static_cast<char>(file[place] ^ 1 << below(8)); break;
        default: replaceNumber(file, place);
        }
    }

    /// Keeps a text well-formed, so that it gets past the parser to whoever uses the number.
    void replaceNumber(std::string& file, size_t place) {
        constexpr const char* EXTREMES[] = {"0", "-1", "0.5", "1e-300", "1e308", "-1e308", "65536", "2147483648"};
        const size_t start = file.find_first_of("0123456789", place);
        if (start != file.npos)
            file.replace(start, file.find_first_not_of("0123456789.", start) - start, EXTREMES[below(8)]);
    }

    size_t below(size_t limit) { return static_cast<size_t>(_chance.next() * static_cast<double>(limit)); }

    RandomSource _chance;
};

class Mutation : public testing::TestWithParam<size_t> {};

TEST_P(Mutation, DamagedFilesAreRefusedOrReadButNeverHarm) {
    const fuzz::Format& format = fuzz::allFormats()[GetParam()];
    fuzz::Feeder feeder(format);
    std::vector<std::string> sound;
    for (const auto& [name, sample] : corpusOf(format.name)) {
        const bool accepted = feeder.feed(sample);
        if (!name.starts_with("fault-")) {
            EXPECT_TRUE(accepted) << name;
            sound.push_back(sample);
        }
    }
    ASSERT_FALSE(sound.empty());

    Mutator mutator;
    int refused = 0;
    for (size_t number = 0; number < MUTATIONS; ++number) {
        // In a buffer of its exact size, where the sanitizer sees one byte too many.
        const Bytes input = toBytes(mutator.damaged(sound[number % sound.size()]));
        ASSERT_NO_THROW(refused += !feeder.feed(input)) << "mutation " << number;
    }
    EXPECT_GT(refused, 0);
    EXPECT_LT(refused, MUTATIONS);
}

INSTANTIATE_TEST_SUITE_P(Formats, Mutation, testing::Range(size_t{0}, fuzz::allFormats().size()),
                         [](const auto& test) { return std::string(fuzz::allFormats()[test.param].name); });

} // namespace
