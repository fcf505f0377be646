#pragma once

namespace loader {
// Reads the general system-config file and then this platform's, whose sections replace those of the first,
// and sets the folders of `SystemConfig`. A file with a fault is logged, and counts as far as it was read.
void LoadLocalSystemConfig();
}  // namespace loader
