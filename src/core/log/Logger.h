#pragma once

#include "core/log/Log.h"
#include "engine/base/Object.h"

#include <optional>
#include <string>

namespace game {

/// The files behind Log. Making it turns the last run's file into the old one. Entries are gathered and written in
/// blocks; what is left is written when the files are read, in the background and at the end.
class Logger : public Object {
public:
    static constexpr size_t MAX_CHARACTERS = 10240;
    static constexpr const char* FILE_NAME = "log.txt";
    static constexpr const char* OLD_FILE_NAME = "log.old.txt";

    ~Logger() override;

    /// One entry: the texts of the values with blanks between them.
    template <class... A>
    void write(const A&... values) {
        writeEntry(joined(std::initializer_list<Printable>{values...}));
    }
    void writeBufferToFile();

    LogData getData();
    /// None when the file does not exist; a note in place of the text when it cannot be read.
    static std::optional<std::string> readDataFromFile(const std::string& name);

protected:
    void made() override;

private:
    void writeEntry(const std::string& entry);
    void rotate();

    std::string _buffer;
    size_t _characters = 0; ///< in the buffer
};

} // namespace game
