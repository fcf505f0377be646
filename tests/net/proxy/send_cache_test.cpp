/*
 * Compares the store of sent messages with a plain list of the same messages: which are kept, how
 * they are numbered and what is refused. Space is counted in 500 pages of 100 bytes, numbers start
 * at 1, and the oldest messages give way to new ones.
 */
#include "net/proxy/send_cache.h"

#include <span>

#include "support/allocations.h"
#include "support/game_test.h"

namespace {
using std::string;
using std::vector;
using test::Lines, test::Raises;
using testing::ElementsAreArray, testing::IsEmpty;

// No two pages of the messages are alike.
string Message(size_t number, size_t length) {
  string bytes(length, '\0');
  for (size_t i = 0; i < length; ++i) bytes[i] = static_cast<char>(number * 41 + i + i / 100 * 7);
  return bytes;
}

TEST(SendCache, KeepsTheLatestMessagesThatFit) {
  vector<string> sent;
  for (size_t i = 0; i < 3000; ++i) sent.push_back(Message(i, i % 11 == 0 ? i * 16 : i * i % 401));

  SendCache cache;
  EXPECT_EQ(test::CountAllocations([&] {
              for (const string& message : sent) cache.CacheSendData(message);
            }),
            0);

  size_t oldest = sent.size();
  // Counts back from the newest. The messages 2999 to 2990 take 498 pages, 479 of them for the
  // 47,872 bytes of 2992, and 2989 would need 3 more, so oldest ends at 2990.
  for (size_t pages = 0; (pages += (sent[oldest - 1].size() + 99) / 100) <= 500;) --oldest;
  EXPECT_THAT(cache.GetSendDataFrom(), ElementsAreArray(std::span(sent).subspan(oldest)));
  // A number is one above the position in sent, so sent[oldest] has the number oldest + 1.
  EXPECT_FALSE(cache.HasIndex(static_cast<uint32_t>(oldest)));
  EXPECT_TRUE(cache.HasIndex(static_cast<uint32_t>(oldest) + 1));
}

using SendCacheLife = test::GameTest;

TEST_F(SendCacheLife, NumbersMessagesUntilItIsCleared) {
  const auto print = [](const SendCache& cache) {
    cache.Print();
    Settle();
  };
  SendCache cache;
  EXPECT_FALSE(cache.HasIndex(0));
  // These take 1, 2, 0, 1 and 1 pages, which leaves 495 of the 500.
  for (const size_t length : {100, 101, 0, 5, 5}) cache.CacheSendData(Message(length, length));
  print(cache);

  cache.ClearBefore(3);
  EXPECT_FALSE(cache.HasIndex(2));
  EXPECT_TRUE(cache.HasIndex(3));
  // While something is kept, a number above the last one given counts as there too.
  EXPECT_TRUE(cache.HasIndex(1000));

  // A message that is too long could not be sent again, so neither may those before it.
  EXPECT_THAT([&] { cache.CacheSendData(string(50'001, 'x')); }, Raises("50001"));
  EXPECT_THAT(cache.GetSendDataFrom(), IsEmpty());
  const string longest = Message(7, 50'000);
  cache.CacheSendData(longest);
  EXPECT_THAT(cache.GetSendDataFrom(), testing::ElementsAre(longest));
  // The refused message has used up the number 6, so the longest one got 7.
  EXPECT_FALSE(cache.HasIndex(6));
  print(cache);

  cache.ClearBefore(8);
  EXPECT_FALSE(cache.HasIndex(8));
  cache.ClearAllCache();
  print(cache);
  cache.CacheSendData("first");
  EXPECT_TRUE(cache.HasIndex(1));
  // The numbers are the last one given, the free pages, the messages kept and the number of the
  // oldest.
  EXPECT_THAT(TakeInfo(), Lines("_cacheSendDataIndex: 5 : 495 : 5 : 1", "_cacheSendDataIndex: 7 : 0 : 1 : 7",
                                "_cacheSendDataIndex: 0 : 500 : 0 : 0"));
}
}  // namespace
