#pragma once

namespace engine {
// Keeps the logo in the data folder as the cfg wants it: deletes it, or fetches one that has changed. The
// event "OnLogoLoaded" tells of a new one.
void OnGetLogo();
}  // namespace engine
