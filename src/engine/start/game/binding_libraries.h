#pragma once

namespace engine {
// Reads the code libraries of the scripts' bindings, on any thread. The bindings are linked in, so a missing
// or damaged library costs no more than its line in the log.
void LoadBindingLibraries();
}  // namespace engine
