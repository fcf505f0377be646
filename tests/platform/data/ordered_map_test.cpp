#include "platform/data/ordered_map.h"

#include <gmock/gmock.h>

#include <random>
#include <variant>

#include "support/allocations.h"

namespace platform {
namespace {
using testing::ElementsAre;
using testing::Pair;

struct Tree {
  bool operator==(const Tree&) const = default;
  std::variant<int, OrderedMap<std::string, Tree>> content;
};
using Branches = OrderedMap<std::string, Tree>;
static_assert(sizeof(Branches) <= sizeof(std::string) && std::is_nothrow_move_constructible_v<Tree>);

TEST(OrderedMap, KeepsTheOrderInWhichKeysCame) {
  OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
  EXPECT_FALSE(map.Add("c", 4));
  map.Set(std::string_view("ab").substr(0, 1), 5);
  EXPECT_THAT(map, ElementsAre(Pair("c", 1), Pair("a", 5), Pair("b", 3)));

  const auto before = map;
  EXPECT_EQ(map, before);
  EXPECT_TRUE(map.Remove("c"));
  EXPECT_TRUE(map.Add("c", 1));
  EXPECT_THAT(map, ElementsAre(Pair("a", 5), Pair("b", 3), Pair("c", 1)));
  EXPECT_NE(map, before);
}

TEST(OrderedMap, AgreesWithAPlainListWhileItGrowsAndShrinks) {
  std::mt19937 random(1);
  OrderedMap<int, int> map;
  std::vector<std::pair<int, int>> list;
  for (int step = 0; step < 6000; ++step) {
    const int key = static_cast<int>(random() % 80) << 16;
    const auto entry = std::ranges::find(list, key, &std::pair<int, int>::first);
    const bool isThere = entry != list.end();
    if (step / 500 % 2) {
      ASSERT_EQ(map.Remove(key), isThere);
      if (isThere) list.erase(entry);
    } else {
      ASSERT_EQ(map.Add(key, step), !isThere);
      if (!isThere) list.emplace_back(key, step);
    }
    if (step % 37 == 0) map = OrderedMap(map);
    if (step % 1700 == 0) {
      map.Clear();
      list.clear();
    }
    ASSERT_TRUE(std::ranges::equal(map, list));
    for (const auto& [present, value] : list) ASSERT_THAT(map.Find(present), testing::Pointee(value));
  }
}

TEST(OrderedMap, HoldsManyAndKeepsItsMemoryWhenCleared) {
  OrderedMap<int, int> map;
  const auto fill = [&] {
    for (int i = 0; i < 100'000; ++i) map.Set(i, -i);
  };
  fill();
  EXPECT_THAT(map.Find(77'777), testing::Pointee(-77'777));
  map.Clear();
  EXPECT_TRUE(map.IsEmpty());
  EXPECT_FALSE(map.Contains(77'777));
  EXPECT_EQ(test::CountAllocations(fill), 0);
}

TEST(OrderedMap, CanBeReplacedByAMapInsideItself) {
  const Branches inner{{"leaf", Tree{1}}};
  Branches map{{"branch", Tree{inner}}};
  map = std::move(std::get<Branches>(map.Find("branch")->content));
  EXPECT_EQ(map, inner);
}
}  // namespace
}  // namespace platform
