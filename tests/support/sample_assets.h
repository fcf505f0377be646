#pragma once

namespace test {
// Starts the game's pool with the assets of the content, through its manifest and out of its loose files. Its
// first frames load what start-up keeps.
void StartSampleAssets();
}  // namespace test
