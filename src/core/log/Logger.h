#pragma once

#include "core/log/Log.h"
#include "engine/base/Object.h"
#include "engine/io/CrashTrace.h"

#include <optional>
#include <string>

namespace game {

/// The files behind Log. Making it turns the last run's file into the old one. Entries are gathered and written in
/// blocks; what is left is written when the files are read, in the background, at the end and at a crash.
class Logger : public Object {
public:
    static constexpr size_t MAX_CHARACTERS = 10240;
    /// A file that outgrows this loses its middle, down to half of it.
    static constexpr size_t MAX_FILE_BYTES = 1 << 20;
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
    /// At most so many bytes of a log: how the run began, a line that tells of the gap, and above all how it ended.
    static std::string abridged(std::string_view log, size_t mostBytes);

protected:
    void made() override;

private:
    void writeEntry(const std::string& entry);
    void rotate();
    void boundFile();

    std::string _buffer;
    size_t _characters = 0; ///< in the buffer
    CrashTrace _crashTrace{FILE_NAME, _buffer};
};

} // namespace game
