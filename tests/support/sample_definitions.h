#pragma once

namespace test {
// Loads the sample entity definitions from their loose files.
void LoadSampleDefinitions();
}  // namespace test
