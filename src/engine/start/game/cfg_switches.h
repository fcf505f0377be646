#pragma once

namespace engine {
// Gives the services what the cfg says of them. A value that does not parse leaves its setting alone.
void ApplyCfgSwitches();
}  // namespace engine
