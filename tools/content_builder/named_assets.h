#pragma once

#include <string>
#include <vector>

#include "tools/content_builder/file_set.h"
#include "tools/content_builder/text_table.h"

namespace builder {
// Raises for an asset that a config table or the action data names, if none of the asset folders has it. In a
// table or record that is each text with the extension of an asset, or in a folder that has assets; in action
// data "Assets/Resources/" may stand before it. `folder` is that of the version: "", or "patches/1.3.0.5/".
void CheckNamedAssets(const FileSet& sources, const std::string& folder,
                      const std::vector<std::string>& assetFolders, const TextTable& texts);
}  // namespace builder
