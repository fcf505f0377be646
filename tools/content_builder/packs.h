#pragma once

#include "tools/content_builder/file_set.h"
#include "tools/content_builder/text_table.h"

// What a small package leaves out, and fetches while the player plays. Two tables say so:
//
//   packs.tsv          the packs. The player needs one from its level on. Without a "necessary" one he can't
//                      reach that level, the others only make the world richer
//   packed_assets.tsv  the assets that come with a pack, and what stands for each until then, perhaps nothing
//
// A pack has the bundles that no asset outside of it needs, so it never leans on another. What only its own
// assets need comes along without a row, such as their clips and materials, unless something beside the
// assets names it: a table, action data, a script.
namespace builder {
constexpr const char* PacksPath = "manifests/packs.tsv";
constexpr const char* PackedAssetsPath = "manifests/packed_assets.tsv";

// Adds the packs and both lists of them to what is served. The built files keep all bundles.
void AddPacks(const FileSet& sources, const TextTable& texts, FileSet& built);
}  // namespace builder
