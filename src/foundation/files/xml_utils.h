#pragma once

#include <functional>
#include <optional>
#include <ranges>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "platform/types/type.h"

// Between XML and the members that the type registry lists for `T`; texts convert by `CommonUtils::GetValue`.
// None of these raises: a failure is logged, and costs no more than it must.
class XMLUtils {
 public:
  // One record for each row (see `XMLParser::LoadIntMap`). The member "id" gets the row's id.
  template <class T> static std::vector<T> LoadXMLText(std::string_view text) {
    std::vector<T> list;
    LoadRows(text, typeid(T), [&] { return platform::Instance(&list.emplace_back()); });
    return list;
  }

  // Each child of the root that has a text sets the member of its name. Where a text converts to no value,
  // the first leaves the member alone, and the second sets it to none.
  static void ReflectToSimpleTypeByField(std::string_view xml, auto& target) {
    Reflect(xml, typeid(target), &target, NoValue::IsSkipped);
  }
  static void ReflectToSimpleTypeByProperty(std::string_view xml, auto& target) {
    Reflect(xml, typeid(target), &target, NoValue::IsSet);
  }

  // A row for each item, a cell for each member. The items are records, or pointers or optionals of them.
  // Numbers, texts, booleans and their lists and maps read back; a member that is a vector or record does
  // not.
  template <std::ranges::range List>
  static void SaveXMLList(std::string_view path, const List& list, std::string_view rowName = "record") {
    std::vector<std::optional<Item>> items;
    for (const auto& item : list) {
      if constexpr (requires { *item; }) {
        items.push_back(item ? std::optional(Item{typeid(*item), &*item}) : std::nullopt);
      } else {
        items.push_back(Item{typeid(item), &item});
      }
    }
    SaveRows(path, items, rowName);
  }

 private:
  enum class NoValue { IsSkipped, IsSet };

  struct Item {
    const std::type_info& type;
    platform::Instance instance;
  };

  static void LoadRows(std::string_view text, const std::type_info& type,
                       const std::function<platform::Instance()>& append);
  static void Reflect(std::string_view xml, const std::type_info& type, platform::Instance target,
                      NoValue noValue);
  static void SaveRows(std::string_view path, const std::vector<std::optional<Item>>& items,
                       std::string_view rowName);
};
