#include "platform/types/type.h"

#include <fmt/format.h>

namespace platform {
Value Property::Get(Instance instance) const {
  if (!isReadable) throw Error("{} cannot be read", name);
  return GetValue(instance);
}

void Property::Set(Instance instance, const Value& value) const {
  if (!isWritable) throw Error("{} cannot be written", name);
  if (!TrySet(instance, value)) throw Error("{} expects {}, got {}", name, shape->Name(), value.Describe());
}

std::string Overload::Signature() const {
  std::string text;
  for (size_t i = 0; i < parameters.size(); ++i) {
    const std::string parameter = parameters[i]->Name();
    if (i > 0) text += ", ";
    if (hasTail && i + 1 == parameters.size()) {
      text += "...";
    } else {
      text += i < required ? parameter : fmt::format("[{}]", parameter);
    }
  }
  return fmt::format("({})", text);
}

std::string Overload::DescribeMisfit(std::span<const Overload* const> overloads,
                                     std::span<const std::string> given) {
  std::vector<std::string> expected;
  for (const Overload* overload : overloads) expected.push_back(overload->Signature());
  return fmt::format("{} expects {}, got ({})", overloads[0]->name, fmt::join(expected, " or "),
                     fmt::join(given, ", "));
}

void Type::Add(std::string_view member, std::unique_ptr<Property> property) {
  for (const auto& own : properties) {
    if (own->name == member) throw Error("{}.{} is registered twice", name, member);
  }
  properties.emplace_back(std::move(property))->name = member;
}

void Type::Add(std::string_view member, std::unique_ptr<Overload> overload) {
  methods.emplace_back(std::move(overload))->name = member;
}

const Property* Type::FindProperty(std::string_view property) const {
  for (const auto& own : properties) {
    if (own->name == property) return own.get();
  }
  return base ? base->FindProperty(property) : nullptr;
}

std::vector<const Property*> Type::AllProperties() const {
  std::vector<const Property*> all;
  if (base) all = base->AllProperties();
  for (const auto& own : properties) all.push_back(own.get());
  return all;
}

std::vector<const Overload*> Type::FindOverloads(std::string_view method) const {
  std::vector<const Overload*> found;
  ForEachOverload(method, [&](const Overload& overload) { found.push_back(&overload); });
  return found;
}
}  // namespace platform
