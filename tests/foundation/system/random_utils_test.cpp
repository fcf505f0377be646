/*
 * Checks the random helpers, mostly by scripting the generator: Foretell sets fractions from 0 to
 * 1 that the next draws use up in order, so results can be worked out by hand. This also pins down
 * the order in which a helper takes its draws. The tests of seeding and of list shuffling use the
 * generator's own numbers instead.
 */
#include "foundation/system/random_utils.h"

#include "platform/core/clock.h"
#include "support/hex.h"
#include "support/near.h"
#include "support/world_test.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre;

class RandomUtilsTest : public WorldTest, protected RandomUtils {
 protected:
  static void Foretell(std::vector<double> fractions) { Shared().Foretell(std::move(fractions)); }

  // What `draw` gives for the lowest and for the highest number of the generator.
  template <class Draw> static auto Ends(Draw draw) {
    Foretell({0, 1});
    // Braces make the two calls run from left to right, so the result for the lowest number comes
    // first.
    return std::pair{draw(), draw()};
  }
};

TEST_F(RandomUtilsTest, TheProgramsSeedRepeatsARunButNotTheEnginesNumbers) {
  const int32_t first = GetRandomInt();
  EXPECT_NE(first, Random::Engine().Int(0, INT32_MAX));
  Restart();
  EXPECT_EQ(GetRandomInt(), first);
  client.options.seed = 2;
  Restart();
  EXPECT_NE(GetRandomInt(), first);
}

TEST_F(RandomUtilsTest, OtherSeedsComeFromTheClock) {
  WallClock::Set(WallClock::Utc(), {});
  // Both generators are seeded at the same clock time, so their first numbers agree; Step then
  // moves the clock, and with it the seed.
  const int32_t first = CreateRandom().Int(0, INT32_MAX);
  GenerateNewRandomGenerator();
  EXPECT_EQ(GetRandomInt(), first);
  Step();
  EXPECT_NE(CreateRandom().Int(0, INT32_MAX), first);
}

TEST_F(RandomUtilsTest, IntegersStopShortOfTheirBound) {
  EXPECT_EQ(Ends([] { return GetRandomInt(-2, 3); }), std::pair(-2, 2));
  EXPECT_EQ(Ends([] { return GetRandomInt(size_t{4}); }), std::pair(0, 3));
  EXPECT_EQ(Ends([] { return GetRandomInt(1); }), std::pair(0, 0));
  // A negative bound turns the range round: it runs from 0 down to one short of the bound.
  EXPECT_EQ(Ends([] { return GetRandomInt(INT32_MIN); }), std::pair(0, INT32_MIN + 1));
  EXPECT_EQ(Ends([] { return GetRandomInt(); }), std::pair(0, INT32_MAX - 1));
  EXPECT_EQ(Ends([] { return GetRandomInt(false); }), std::pair(INT32_MIN, INT32_MAX - 1));
  EXPECT_EQ(Ends(GetRandomBoolean), std::pair(false, true));

  std::string bytes(3, 'x');
  Foretell({0, 0.5, 1});
  GetRandomBytes(bytes);
  EXPECT_EQ(ToHex(bytes), "00 80 FF");
}

TEST_F(RandomUtilsTest, FloatsNeverRoundUpToTheirBound) {
  EXPECT_EQ(Ends([] { return GetRandomFloat(); }), std::pair(0.0f, 0.99999994f));
  EXPECT_EQ(Ends([] { return GetRandomFloat(-2); }), std::pair(0.0f, -1.9999999f));
  Foretell({0.9, 0.5});
  // 0.9 of the way is 16,777,217.8, which as a float would round to the bound itself, since floats
  // are 2 apart here.
  EXPECT_EQ(GetRandomFloat(16'777'216, 16'777'218), 16'777'216) << "no float lies between them";
  EXPECT_EQ(GetRandomFloat(-3e38f, 3e38f), 0) << "the width is too great for a float";
}

TEST_F(RandomUtilsTest, NothingIsDrawnFromAnEmptyRange) {
  EXPECT_EQ(GetRandomInt(5, 5), 5);
  EXPECT_EQ(GetRandomInt(7, 3), 3);
  EXPECT_EQ(GetRandomInt(0), 0);
  EXPECT_EQ(GetRandomFloat(2, 1), 1);
  EXPECT_EQ(WeightedRandom(std::vector<float>()), -1);
  EXPECT_EQ(WeightedRandom(std::vector<int32_t>()), -1);
  EXPECT_EQ(Choice(std::vector<std::string>()), "");
  EXPECT_EQ(Shared().DrawsUsed(), 0u);
}

TEST_F(RandomUtilsTest, ASequenceIsShuffledFromTheBack) {
  Foretell({0, 0.5, 1});
  // The list 1, 2, 3, 4 is shuffled: 0 swaps the last place with the first, giving 4, 2, 3, 1; 0.5
  // swaps the third with the second, giving 4, 3, 2, 1; 1 leaves the second in place.
  EXPECT_THAT(RandomSequence(4, 1), ElementsAre(4, 3, 2, 1));
  EXPECT_THAT(RandomSequence(INT32_MAX - 1, INT32_MAX),
              testing::UnorderedElementsAre(INT32_MAX - 1, INT32_MAX));
  EXPECT_THAT([] { RandomSequence(INT32_MIN, INT32_MAX); }, Raises("too long"));
}

TEST_F(RandomUtilsTest, AListIsShuffledWithinItsRange) {
  const std::string letters = "abcdefghij";
  std::string list = letters;
  RandomList(list, 2, 8);
  EXPECT_THAT(list, testing::AllOf(testing::MatchesRegex("ab[c-h]{6}ij"), testing::Ne(letters)));
  // Ten elements with two passes each, at two draws a pass, make 40, although only six places may
  // change.
  EXPECT_EQ(Shared().DrawsUsed(), 40u) << "two passes for each element of the whole list";

  RandomList(list);
  EXPECT_THAT(list, testing::Not(testing::MatchesRegex("a.*|.*j")));
  EXPECT_THAT(list, testing::UnorderedElementsAreArray(letters));
  EXPECT_THAT([&] { RandomList(list, 0, 11); }, Raises("from 0 to 11 in a list of 10"));
  EXPECT_THAT([&] { RandomList(list, -2); }, Raises("from -2"));
}

TEST_F(RandomUtilsTest, ChoicesFollowTheWeights) {
  const struct {
    std::vector<int32_t> weights;
    double draw;
    // Integer draws are whole numbers: 0.1 of a total of 5 becomes 0, which the first weight, 0,
    // already reaches, so index 0 wins. As a float it is 0.5 and passes on to index 2. Likewise
    // 0.78 of 4 is 3.12, which lies beyond the running sum of 3 only as a float.
    int32_t asIntegers, asFloats;
  } cases[] = {
      {{0, 0, 5}, 0.1, 0, 2},  {{0, 0, 5}, 0.2, 2, 2},
      {{0, 0}, 1, 0, 0},       {{1, 2, 1}, 0.25, 0, 0},
      {{1, 2, 1}, 0.78, 1, 2}, {{1, 2, 0}, 1, 1, 1},
      {{-3, -3}, 0.5, 0, 0},   {{INT32_MAX, INT32_MAX, INT32_MAX}, 0.5, 1, 1},
  };
  for (const auto& [weights, draw, asIntegers, asFloats] : cases) {
    SCOPED_TRACE(testing::PrintToString(std::pair(weights, draw)));
    Foretell({draw, draw});
    EXPECT_EQ(WeightedRandom(weights), asIntegers);
    EXPECT_EQ(WeightedRandom(std::vector<float>(weights.begin(), weights.end())), asFloats);
  }
  EXPECT_EQ(Ends([] { return Choice(std::vector{7, 8, 9}); }), std::pair(7, 9));
}

TEST_F(RandomUtilsTest, ColoursAreNotScaled) {
  Foretell({0, 0.5, 1, 0.25, 1, 0, 0});
  EXPECT_THAT(GetRandomColor(), IsNear(Color{0, 128, 255, 64}));
  EXPECT_THAT(GetRandomColor(300), IsNear(Color{255, 0, 0, 255}));
  EXPECT_EQ(GetRandomColor(-1).a, 0);
}

TEST_F(RandomUtilsTest, VectorsDrawTheirPartsInOrder) {
  const auto with = [](std::vector<double> fractions, auto draw) {
    Foretell(std::move(fractions));
    return draw();
  };
  constexpr float Big = 1 << 30;
  // Without bounds, each part takes a size from the whole int range and then a share of it: 0 and
  // 0.5 give -2^31 * 0.5 = -Big, 1 and 0.25 give 2^31 * 0.25 = Big / 2.
  const std::vector<double> rising = {0.25, 0.5, 0.75}, sizesAndShares = {0, 0.5, 1, 0.25, 0, 0};
  EXPECT_THAT(with(rising, [] { return GetRandomVector2(4, -2); }), IsNear(Vector2{1, -1}));
  EXPECT_THAT(with(rising, [] { return GetRandomVector2(4, 8, 1, 2); }), IsNear(Vector2{5, 1.5}));
  EXPECT_THAT(with(rising, [] { return GetRandomVector3(4, -2, 8); }), IsNear({1, -1, 6}));
  EXPECT_THAT(with(rising, [] { return GetRandomVector3(4, 8, 1, 2, -4, 0); }), IsNear({5, 1.5, -1}));
  EXPECT_THAT(with(sizesAndShares, [] { return GetRandomVector2(); }), IsNear(Vector2{-Big, Big / 2}));
  EXPECT_THAT(with(sizesAndShares, [] { return GetRandomVector3(); }), IsNear({-Big, Big / 2, 0}));
  // Fractions map to the range from -1 to 1, so these give -0.6, 0 and 0.8, already of length 1.
  EXPECT_THAT(with({0.2, 0.5, 0.9}, GetRandomNormalVector3), IsNear({-0.6, 0, 0.8}));
  // Half of the radius 6 is 3, a quarter turn puts it all on x, and 2 is the height.
  EXPECT_THAT(with({0.5, 0.25}, [] { return GetRandomVector3InRangeCircle(6, 2); }), IsNear({3, 2, 0}));
}
}  // namespace
}  // namespace test
