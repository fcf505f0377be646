/*
 * Reads one member of a description as the type T. A member that is absent and one that does not
 * convert to T raise the same error.
 */
#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "platform/core/error.h"
#include "platform/types/conversion.h"

// Raises for a description without such a member.
template <class T> T DescriptionMember(const platform::Map& description, std::string_view name) {
  const platform::Value* member = description.Find(name);
  std::optional<T> value = member ? platform::FromValue<T>(*member) : std::nullopt;
  if (!value) throw platform::Error("it has no proper {:?}", name);
  return *std::move(value);
}
