#include "core/log/Logger.h"

#include "core/config/VersionGame.h"
#include "core/log/DiagnosticsHost.h"
#include "core/time/DateUtil.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Unicode.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"
#include "engine/time/App.h"

#include <limits>

namespace game {
namespace {

constexpr const char* ROTATION_FAILED = "Process OLD Log crashed!";

/// The place nearest after `place` at which a line begins; inside a very long line, at which a character does.
size_t cutAfter(std::string_view log, size_t place, size_t reach) {
    if (const size_t lineEnd = log.substr(place, reach).find('\n'); lineEnd != log.npos)
        return place + lineEnd + 1;
    while (place < log.size() && (log[place] & 0xC0) == 0x80)
        ++place;
    return place;
}

std::string identityHeader() {
    const DiagnosticsHost::Identity who = DiagnosticsHost::instance().identity();
    const std::string socialId = who.network.empty() ? "" : who.network + " " + who.userId;
    return concat("SocUID:", socialId, "\nGameServiceID:", who.gameServiceId, "\nidfa:", who.advertisingId,
                  "\nkelto_id:", who.installId, "\nbuild:", VersionGame::getVersionWithBuild(), "\nmodel:", who.model);
}

} // namespace

void Logger::made() {
    rotate();
    write(DateUtil::getCurrentDateString());
    // After all other listeners, whose lines are the last words of a run that the system may now kill.
    constexpr int LAST = std::numeric_limits<int>::min();
    app().on(App::DEACTIVATE, this, &Logger::writeBufferToFile, LAST);
    app().on(App::EXITING, this, &Logger::writeBufferToFile, LAST);
}

Logger::~Logger() {
    writeBufferToFile();
}

void Logger::rotate() {
    if (files().exists(FILE_NAME) && !files().move(FILE_NAME, OLD_FILE_NAME))
        alert(ROTATION_FAILED, ROTATION_FAILED, "OK");
}

void Logger::writeEntry(const std::string& entry) {
    _buffer.append(entry).push_back('\n');
    _characters += utf16Length(entry) + 1;
    if (_characters > MAX_CHARACTERS)
        writeBufferToFile();
}

void Logger::writeBufferToFile() {
    if (_buffer.empty())
        return;
    const std::string block = std::exchange(_buffer, {});
    _characters = 0;
    // A full disk must not fill the memory as well, so the block is dropped; the next one tells of the gap.
    if (!files().append(FILE_NAME, block))
        write("[Logger] cannot write", FILE_NAME, "- bytes lost:", block.size());
    boundFile();
}

void Logger::boundFile() {
    if (files().size(FILE_NAME) <= static_cast<int64_t>(MAX_FILE_BYTES))
        return;
    const std::optional<std::string> log = files().readText(FILE_NAME);
    if (log && !files().write(FILE_NAME, abridged(*log, MAX_FILE_BYTES / 2)))
        write("[Logger] cannot shorten", FILE_NAME);
}

std::string Logger::abridged(std::string_view log, size_t mostBytes) {
    if (log.size() <= mostBytes)
        return std::string(log);
    // An eighth is left for the note and for finding the beginnings of lines.
    const size_t eighth = mostBytes / 8, reach = eighth / 2;
    const size_t gap = cutAfter(log, 2 * eighth, reach), end = cutAfter(log, log.size() - 5 * eighth, reach);
    return concat(log.substr(0, gap), "[Logger] lines are left out here\n", log.substr(end));
}

LogData Logger::getData() {
    writeBufferToFile();
    const std::string old = readDataFromFile(OLD_FILE_NAME).value_or("");
    return {.log = readDataFromFile(FILE_NAME).value_or(""),
            .oldLog = concat(identityHeader(), "\n\n\n-------------- START OLD LOG ---------------- Length: ",
                             utf16Length(old), "\n", old)};
}

std::optional<std::string> Logger::readDataFromFile(const std::string& name) {
    if (!files().exists(name))
        return std::nullopt;
    if (std::optional<std::string> text = files().readText(name))
        return text;
    return concat("[Logger] readDataFromFile name=", name, " error=", stackTrace());
}

} // namespace game
