#pragma once

#include "tools/content_builder/file_set.h"

namespace builder {
// The content as the client reads it. Equal sources give equal bytes, but for zips with a password and what
// holds their digests. Raises for a source that is damaged or that no step takes, and names it.
FileSet Build(const FileSet& sources);
}  // namespace builder
