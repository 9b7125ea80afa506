#include "tools/server/Shelf.h"

#include "engine/formats/Json.h"
#include "tools/server/Signature.h"

#include <algorithm>
#include <fstream>
#include <unistd.h>

namespace backend {

namespace fs = std::filesystem;

namespace {

constexpr size_t NUMBER_DIGITS = 8;

void writeFile(const fs::path& file, std::string_view bytes) {
    fs::create_directories(file.parent_path());
    const fs::path draft = file.parent_path() / (".draft-" + std::to_string(getpid()));
    std::ofstream stream(draft, std::ios::binary);
    stream.write(bytes.data(), std::ssize(bytes));
    stream.close();
    if (!stream) {
        fs::remove(draft);
        throw std::runtime_error("cannot write " + file.string());
    }
    fs::rename(draft, file);
}

} // namespace

std::optional<std::string> readFile(const fs::path& file) {
    std::error_code failure;
    const auto size = fs::file_size(file, failure);
    std::string bytes(failure ? 0 : size, '\0');
    if (failure || !std::ifstream(file, std::ios::binary).read(bytes.data(), std::ssize(bytes)))
        return std::nullopt;
    return bytes;
}

Value Shelf::record(std::string_view kind, std::string_view key) const {
    const Value record = eng::tryParseJson(readFile(placeOf(kind, key)).value_or("")).value_or(Value());
    return record.isObject() ? record : Value::object();
}

void Shelf::keep(std::string_view kind, std::string_view key, const Value& record) {
    writeFile(placeOf(kind, key), eng::writeJson(record));
}

std::string Shelf::addUpload(std::string_view kind, std::string_view extension, std::string_view bytes) {
    const std::vector<fs::path> earlier = uploads(kind);
    std::string number = std::to_string(earlier.empty() ? 1 : std::atoll(earlier.back().stem().c_str()) + 1);
    number.insert(0, NUMBER_DIGITS - std::min(number.size(), NUMBER_DIGITS), '0');
    const fs::path file = _folder / kind / number.append(extension);
    writeFile(file, bytes);
    for (size_t old = 0; old + MOST_UPLOADS <= earlier.size(); ++old)
        fs::remove(earlier[old]);
    return file;
}

std::vector<fs::path> Shelf::uploads(std::string_view kind) const {
    std::vector<fs::path> files;
    std::error_code missing;
    for (const fs::directory_entry& entry : fs::directory_iterator(_folder / kind, missing)) {
        const std::string name = entry.path().stem();
        if (name.size() == NUMBER_DIGITS && name.find_first_not_of("0123456789") == name.npos)
            files.push_back(entry.path());
    }
    std::sort(files.begin(), files.end());
    return files;
}

fs::path Shelf::placeOf(std::string_view kind, std::string_view key) const {
    return _folder / kind / (digestOf(key) + ".json");
}

} // namespace backend
