#pragma once

namespace engine {
// Tells the scripts that the start-up video is over, what the device is, and its two addresses.
void TellScriptsOfDevice();
}  // namespace engine
