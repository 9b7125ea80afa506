#include "engine/formats/Json.h"
#include "engine/io/TemporaryFolder.h"
#include "tools/server/Backend.h"

#include <charconv>
#include <csignal>
#include <ctime>
#include <httplib.h>
#include <iostream>
#include <mutex>
#include <random>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <thread>

namespace {

using namespace backend;
namespace fs = std::filesystem;

constexpr const char* USAGE = R"(Usage: mirel-server [OPTION...]
Takes the place of all servers of Mirel's Potions, for one player on this machine. Prints its address once it listens;
the key in it opens the player's progress.

  --port=N           listens there, not on any free port
  --data=FOLDER      what the packer wrote; otherwise build/data
  --keep=FOLDER      for saves, purchases and logs; otherwise mirels-potions-server in the user's data folder
  --throwaway        keeps all that only until it ends
  --end-with-parent  ends when the process that started it does
  --help
)";

/// Twice what the coin shop gives for that price.
constexpr const char* FIRST_PURCHASE_PACK =
    R"({"item_id": 7, "auto_id_": 7, "count": 200, "price": 2.99, "old_price": 5.99})";

constexpr const char* LOOPBACK = "127.0.0.1";
constexpr const char* CLIENT = "game";
constexpr size_t KEY_DIGITS = 40; ///< so many are taken for a secret wherever the log would show them
constexpr size_t LARGEST_REQUEST = size_t{16} << 20;
/// A connection holds its thread for as long as it is kept alive, and the game has up to 16.
constexpr size_t THREADS = 24;

struct WrongArgument : std::runtime_error {
    using runtime_error::runtime_error;
};

fs::path usersDataFolder() {
    const char *own = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    return own && *own == '/' ? fs::path(own) : fs::path(home ? home : ".") / ".local/share";
}

struct Options {
    explicit Options(const std::vector<std::string>& arguments) {
        for (const std::string& argument : arguments)
            if (!take(argument))
                throw WrongArgument("cannot use the argument " + argument);
    }

    bool take(const std::string& argument) {
        const std::string value = argument.substr(argument.find('=') + 1);
        if (argument.starts_with("--port=")) {
            const auto read = std::from_chars(value.data(), value.data() + value.size(), port);
            return read.ec == std::errc() && *read.ptr == '\0';
        }
        if (argument.starts_with("--data="))
            data = value;
        else if (argument.starts_with("--keep="))
            keep = value;
        else if (argument == "--throwaway")
            throwaway = true;
        else if (argument == "--end-with-parent")
            endWithParent = true;
        else if (argument == "--help")
            help = true;
        else
            return false;
        return !value.empty();
    }

    uint16_t port = 0;
    /// The program lies in build/<flavour>/bin.
    fs::path data = fs::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path() / "data";
    fs::path keep = usersDataFolder() / "mirels-potions-server";
    bool throwaway = false;
    bool endWithParent = false;
    bool help = false;
};

Value readConfiguration(const fs::path& data) {
    const fs::path file = data / "application/config.json";
    const Value document = eng::tryParseJson(readFile(file).value_or("")).value_or(Value());
    if (!document.isObject())
        throw std::runtime_error("cannot read " + file.string() + "; are the packs built?");
    return document;
}

/// Gives the port.
int bindToLoopback(httplib::Server& server, int port) {
    // Left to itself, the library would share a port with another server.
    server.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    const int bound = port == 0 ? server.bind_to_any_port(LOOPBACK) : server.bind_to_port(LOOPBACK, port) ? port : -1;
    if (bound < 0)
        throw std::runtime_error("cannot listen on port " + std::to_string(port));
    return bound;
}

std::string randomKey() {
    std::random_device chance;
    std::string key;
    while (key.size() < KEY_DIGITS)
        key += "0123456789abcdef"[chance() % 16];
    return key;
}

/// Other users of the machine reach the port too, and so does any web page that the player looks at. They do not know
/// the key; and a page tells its origin, or has a host name of its own that leads here.
void turnStrangersAway(httplib::Server& server, const std::string& host, const std::string& key) {
    const std::string credentials = httplib::make_basic_authentication_header(CLIENT, key).second;
    server.set_pre_routing_handler([=](const httplib::Request& asked, httplib::Response& response) {
        using enum httplib::Server::HandlerResponse;
        if (asked.get_header_value("Authorization") == credentials && asked.get_header_value("Host") == host &&
            !asked.has_header("Origin"))
            return Unhandled;
        response.status = Status::FORBIDDEN;
        return Handled;
    });
}

/// Hands all requests to the backend, one at a time.
void connect(httplib::Server& server, Backend& backend, std::mutex& turn) {
    const auto answer = [&](const httplib::Request& asked, httplib::Response& response, std::string body) {
        const std::lock_guard mine(turn);
        Reply reply = backend.answer({asked.method, asked.target, std::move(body)});
        if (reply.status == Status::FAILED)
            std::cerr << "mirel-server: " << reply.body << '\n';
        response.status = reply.status;
        response.set_header("Content-Type", reply.type);
        response.body = std::move(reply.body);
    };
    server.Get(".*",
               [answer](const httplib::Request& asked, httplib::Response& response) { answer(asked, response, {}); });
    // With a reader of our own: the library's refuses every form above 8 KB, and a save is larger.
    server.Post(
        ".*", [answer](const httplib::Request& asked, httplib::Response& response, const httplib::ContentReader& read) {
            std::string body;
            const auto gather = [&](const char* bytes, size_t count) {
                return body.append(bytes, count).size() <= LARGEST_REQUEST;
            };
            if (!asked.is_multipart_form_data() && read(gather))
                answer(asked, response, std::move(body));
            else
                response.status = body.size() > LARGEST_REQUEST ? Status::TOO_LARGE : Status::MALFORMED;
        });
}

/// Keeps the signals that end the program from all threads, for one to wait for them.
sigset_t holdBackEndSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaddset(&signals, signal);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

[[noreturn]] void serve(const Options& options) {
    const sigset_t endSignals = holdBackEndSignals();
    if (options.endWithParent)
        prctl(PR_SET_PDEATHSIG, SIGTERM);
    umask(S_IRWXG | S_IRWXO);

    const Value configuration = readConfiguration(options.data);
    httplib::Server server;
    server.new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    server.set_tcp_nodelay(true);
    const std::string host = std::string(LOOPBACK) + ":" + std::to_string(bindToLoopback(server, options.port));
    const std::string key = randomKey(), address = std::string("http://") + CLIENT + ":" + key + "@" + host;
    turnStrangersAway(server, host, key);
    std::optional<eng::TemporaryFolder> throwaway;
    Backend backend({address, options.data, configuration, [] { return std::time(nullptr); }},
                    options.throwaway ? throwaway.emplace().path() : fs::absolute(options.keep).string());
    backend.settings.throwaway = options.throwaway;
    backend.settings.firstPurchasePack = eng::parseJson(FIRST_PURCHASE_PACK);
    // The game opens the offer at every start while it stands. These are the days that its statistics know by name.
    backend.settings.firstPurchaseDays = {3, 9, 11, 16};
    std::mutex turn;
    connect(server, backend, turn);

    std::thread([&] {
        server.listen_after_bind();
        std::cerr << "mirel-server: cannot listen any longer\n";
        std::_Exit(1);
    }).detach();
    // Nobody reads this when the parent was gone before it could be watched.
    if (!(std::cout << address << std::endl))
        std::_Exit(1);

    // The request in hand is finished; idle connections are not waited for.
    int signal = 0;
    sigwait(&endSignals, &signal);
    turn.lock();
    throwaway.reset();
    std::_Exit(0);
}

} // namespace

int main(int count, char** arguments) try {
    const Options options({arguments + 1, arguments + count});
    if (!options.help)
        serve(options);
    std::cout << USAGE;
    return 0;
} catch (const WrongArgument& wrong) {
    std::cerr << "mirel-server: " << wrong.what() << "\n\n" << USAGE;
    return 2;
} catch (const std::exception& failure) {
    std::cerr << "mirel-server: " << failure.what() << '\n';
    return 1;
}
