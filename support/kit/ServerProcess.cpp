#include "kit/ServerProcess.h"

#include "kit/Folders.h"

#include <stdexcept>

namespace kit {

ServerProcess::ServerProcess(const std::string& dataFolder)
    : _program({buildFolder() + "/bin/mirel-server", "--end-with-parent", "--keep=" + _folder.path(),
                "--data=" + (dataFolder.empty() ? sourceFolder() + "/build/data" : dataFolder)}) {
    if (address().empty())
        throw std::runtime_error("mirel-server did not come up");
}

} // namespace kit
