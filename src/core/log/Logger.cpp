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
