#pragma once

#include "platform/data/value.h"
#include "tools/content_builder/references.h"

// Takes the references to assets out of a tree of objects. They become entries, each a key with its tokens,
// from which the client restores them.
namespace builder {
// Each object carries its own entries, in an `AssetBridge` as its first component.
platform::Map WithBridges(const platform::Map& root, References& references);

struct StrippedTree {
  platform::Map root;
  platform::Map settings;  // the entries by the object's number, as descriptions of templates have them
};
StrippedTree WithSettings(const platform::Map& root, References& references);
}  // namespace builder
