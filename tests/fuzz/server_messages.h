#pragma once

#include <span>
#include <string>

namespace fuzz {
// The bodies of valid messages, of every kind that a server sends. The first attaches the client to an
// avatar.
std::span<const std::string> ServerMessages();
}  // namespace fuzz
