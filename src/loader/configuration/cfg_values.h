#pragma once

namespace loader {
// Fills the fields of `SystemConfig` that come from its cfg table.
void TakeCfgValues();
}  // namespace loader
