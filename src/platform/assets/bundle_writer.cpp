/*
 * Collects named blobs in the order of adding and hands them to `bundle_format::Write`.
 */
#include "platform/assets/bundle_writer.h"

#include "platform/assets/asset_kinds.h"
#include "platform/assets/bundle_format.h"
#include "platform/core/error.h"

namespace platform {
BundleWriter& BundleWriter::AddText(std::string_view name, std::string_view bytes) {
  return Add(name, "text", bytes);
}

BundleWriter& BundleWriter::AddTexture(std::string_view name, std::string_view imageBytes) {
  return Add(name, "texture", imageBytes);
}

BundleWriter& BundleWriter::Add(std::string_view name, std::string_view kind, std::string_view blob) {
  // `Named` raises for an unknown kind now, not when the bundle is opened. The blob is copied but
  // not checked against its kind.
  if (!entries.Add(name, {std::string(AssetKind::Named(kind).name), std::string(blob)}))
    throw Error("the bundle has an object {:?} already", name);
  return *this;
}

std::string BundleWriter::Write() const {
  std::vector<bundle_format::Item> items;
  // The items hold views of the entries' blobs, which stay unchanged during this call.
  for (const auto& [name, entry] : entries) items.emplace_back(name, entry.kind, entry.blob);
  return bundle_format::Write(items);
}
}  // namespace platform
