#pragma once

#include <string>
#include <string_view>

namespace standin {
// Sends a client to the server at `address` for its cfg: the content's system-config files are copied into
// the data folder, where they win, with that address in place of theirs. A file that is there stays.
void SendClientTo(std::string_view address, const std::string& contentFolder, const std::string& dataFolder);
}  // namespace standin
