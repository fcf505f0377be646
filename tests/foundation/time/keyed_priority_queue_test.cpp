/*
 * Pins down a binary heap in which the lowest digit comes first, including its exact order among
 * equal priorities, which callers can observe. Fill loads a queue from a string of digits, and the
 * tests then remove, search or dequeue and compare letters. A char of 0 stands for no result
 * throughout. Two further tests cover the event for a new first element, and the last one a
 * comparer that never reports equality.
 */
#include "foundation/time/keyed_priority_queue.h"

#include <gmock/gmock.h>

#include <string>
#include <thread>

#include "foundation/time/duplicate_key_comparer.h"

namespace {
using testing::ElementsAre;
using Queue = KeyedPriorityQueue<char, char, char>;
using Listener = platform::Action<const Queue::HeadChange&>;

// One entry for each digit, which is its priority. Keys and values are 'A', 'B' and so on.
void Fill(Queue& queue, std::string_view priorities) {
  for (char name = 'A'; const char priority : priorities) {
    queue.Enqueue(name, name, priority);
    ++name;
  }
}

TEST(KeyedPriorityQueue, KeepsItsOwnOrderAmongEquals) {
  // The slots are the keys as the heap stores them, the order is how they are dequeued. A newcomer
  // climbs past equals, so "111" is stored as CAB; a node moved to the top sinks below an equal
  // child, so after C goes, B drops under A and the rest comes as A, B.
  const struct {
    std::string priorities, removed, slots, order;
  } cases[] = {
      {"11", "", "BA", "BA"},
      {"111", "", "CAB", "CAB"},
      {"11111111", "", "HGFDCBEA", "HFEBACGD"},
      {"3121321321", "", "JGDIBCFAHE", "JDGBFCIEAH"},
      {"1526734", "A", "CBFDEG", "CFGBDE"},  // the last node sinks into the gap
      {"1526734", "D", "AGCBEF", "ACFGBE"},  // the last node climbs from the gap
      {"1526734", "G", "ABCDEF", "ACFBDE"},  // the last node is the one that goes
      {"11111111", "BF", "EGADCH", "EAHCGD"},
  };
  for (const auto& [priorities, removed, slots, order] : cases) {
    SCOPED_TRACE(priorities + " without " + removed);
    Queue queue;
    Fill(queue, priorities);
    for (const char key : removed) EXPECT_EQ(queue.Remove(key), key);
    EXPECT_THAT(queue.Keys(), testing::ElementsAreArray(slots));
    // Fill gives each entry the same letter as key and value, so a difference here means that the
    // two have come apart while nodes moved.
    EXPECT_EQ(queue.Values(), queue.Keys());

    std::string taken;
    while (queue.Count() > 0) taken += queue.Dequeue();
    EXPECT_EQ(taken, order);
  }
}

TEST(KeyedPriorityQueue, GivesNoneForWhatItLacks) {
  Queue queue;
  Fill(queue, "12");
  EXPECT_EQ(queue.Remove('X'), 0);
  EXPECT_EQ(queue.Remove(0), 0) << "the key of the placeholder";
  EXPECT_EQ(queue.Count(), 2);

  queue.Clear();
  EXPECT_EQ(queue.Peek(), 0);
  EXPECT_EQ(queue.Dequeue(), 0);
  EXPECT_EQ(queue.Remove('A'), 0);
  EXPECT_EQ(queue.FindByPriority('9', [](char) { return true; }), 0);

  Fill(queue, "21");
  EXPECT_EQ(queue.Peek(), 'B');
}

TEST(KeyedPriorityQueue, FindsDepthFirstAmongThoseHighEnough) {
  Queue queue;
  Fill(queue, "1526734");  // A over B and C, B over D and E, C over F and G
  // A node counts if its digit is no greater than the one given. With '9' and "CE" the left branch
  // is searched to its end first, so E wins over C although C ranks higher; with '6' E, a 7, is
  // out of range and C is found.
  const struct {
    char priority;
    std::string_view accepted;
    char found;
  } cases[] = {{'9', "BD", 'B'}, {'9', "CE", 'E'}, {'6', "CE", 'C'}, {'4', "G", 'G'}, {'3', "G", 0}};
  for (const auto& row : cases) {
    const auto match = [&](char value) { return row.accepted.find(value) != row.accepted.npos; };
    EXPECT_EQ(queue.FindByPriority(row.priority, match), row.found) << row.priority << row.accepted;
  }
}

TEST(KeyedPriorityQueue, TellsWhenItsFirstElementChanges) {
  std::vector<std::string> changes;
  const auto listener = Listener::Unowned([&](const Queue::HeadChange& change) {
    const auto letter = [](char value) { return value ? value : '-'; };
    changes.push_back({letter(change.OldFirstElement), letter(change.NewFirstElement)});
  });
  Queue queue;
  queue.FirstElementChanged.Add(listener);
  Fill(queue, "2314");
  queue.Remove('D');
  queue.Dequeue();
  queue.Remove('A');
  queue.Dequeue();  // the last one goes untold
  queue.FirstElementChanged.Remove(listener);
  Fill(queue, "1");
  // A enters the empty queue, then C with its 1 passes A. Dequeue names no old element, hence the
  // second "-A", while Remove('A') does name it in "AB".
  EXPECT_THAT(changes, ElementsAre("-A", "AC", "-A", "AB"));
}

TEST(KeyedPriorityQueueThreads, ListenersComeAndGoWhileItIsUsed) {
  constexpr int Rounds = 2000;
  Queue queue;
  int changes = 0;
  queue.FirstElementChanged.Add(Listener::Unowned([&](const auto&) { ++changes; }));
  // Declared after the queue, so it is joined before the queue is destroyed.
  const std::jthread visitor([&] {
    const auto listener = Listener::Unowned([](const auto&) {});
    for (int round = 0; round < Rounds; ++round) {
      queue.FirstElementChanged.Add(listener);
      queue.FirstElementChanged.Remove(listener);
    }
  });
  for (int round = 0; round < Rounds; ++round) {
    Fill(queue, "1");
    queue.Dequeue();
  }
  // Each round tells of one change, when the entry goes into the empty queue; dequeuing the last
  // entry tells nothing.
  EXPECT_EQ(changes, Rounds);
}

TEST(DuplicateKeyComparer, FindsNoKeysEqual) {
  EXPECT_LT(DuplicateKeyComparer<int>::Compare(4, 5), 0);
  // Equal keys give 1 whichever comes first, so a sorted container can hold both, but a lookup by
  // key cannot find either.
  EXPECT_EQ(DuplicateKeyComparer<int>::Compare(5, 5), 1);
  EXPECT_GT(DuplicateKeyComparer<int>::Compare(6, 5), 0);
}
}  // namespace
