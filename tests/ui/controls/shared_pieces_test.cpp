#include <string>
#include <vector>

#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "support/world_test.h"
#include "ui/controls/pieces/children_components_pool.h"
#include "ui/controls/pieces/k_component_util.h"
#include "ui/controls/pieces/set_property_utility.h"
#include "ui/controls/pieces/wrapper_helper.h"
#include "ui/controls/pieces/x_component_event.h"

namespace {
using namespace platform;
using testing::IsEmpty;

struct Ear : Component {
  void OnTold(int number) { heard.push_back(number); }
  void OnRung() { heard.push_back(0); }
  std::vector<int> heard;
};

struct SharedPieces : test::WorldTest {
  const Ref<SceneObject> object = SceneObject::Create("Shop");
};

TEST_F(SharedPieces, AnEventTakesEachListenerOnce) {
  const Ref<Ear> ear = object->Add<Ear>(), other = object->Add<Ear>();
  XComponentEvent<int> told;
  told.RemoveListener<&Ear::OnTold>(ear.Get());
  for (const Ref<Ear>& listener : {ear, other, ear}) told.AddListener<&Ear::OnTold>(listener.Get());
  EXPECT_THAT(TakeLog(), test::Lines("重复添加事件监听 Target {anonymous}::Ear Method OnTold"));
  told.Raise(3);
  told.RemoveListener<&Ear::OnTold>(ear.Get());
  told.Raise(4);
  told.AddListener<&Ear::OnTold>(ear.Get());
  told.Raise(5);
  told.RemoveAllListeners();
  told.Raise(6);
  for (const Ref<Ear>& listener : {ear, other}) told.AddListener<&Ear::OnTold>(listener.Get());
  told.Raise(7);
  EXPECT_EQ(ear->heard, (std::vector{3, 5, 7}));
  EXPECT_EQ(other->heard, (std::vector{3, 4, 5, 7}));

  XComponentEvent<> rung;
  for (int i = 0; i < 2; ++i) rung.AddListener<&Ear::OnRung>(ear.Get());
  EXPECT_THAT(TakeLog(), IsEmpty()) << "such an event warns only in the editor on Windows";
  rung.Raise();
  EXPECT_EQ(ear->heard.size(), 4u);
}

TEST_F(SharedPieces, APoolLendsEachListToOneBorrowerAtATime) {
  using List = std::vector<int>;
  ChildrenComponentsPool<List> pool(nullptr, Action<List&>::Unowned([](List& list) { list.clear(); }));
  List &first = pool.Get(), &second = pool.Get();
  first.push_back(1);
  pool.Release(first);
  pool.Release(second);
  pool.Release(first);
  EXPECT_THAT(TakeLog(), test::Lines("already released to pool"));
  EXPECT_EQ(pool.CountInactive(), 2u);

  EXPECT_EQ(&pool.Get(), &second);
  EXPECT_EQ(&pool.Get(), &first);
  EXPECT_THAT(first, IsEmpty());
  EXPECT_NE(&pool.Get(), &first);
  EXPECT_EQ(pool.CountAll(), 3u);
  EXPECT_EQ(pool.CountActive(), 3u);
}

TEST_F(SharedPieces, LookUpsFindChildrenByPathAndWarnWhereThatIsWanted) {
  const Ref<SceneObject> mark = SceneObject::Create("Mark", SceneObject::Create("Top", object));
  const auto lookForAll = [&](auto family) {
    using Family = decltype(family);
    EXPECT_EQ(Family::GetChild(*object, "Top/Mark"), mark);
    EXPECT_FALSE(Family::template GetChildComponent<Image>(*object, "Mark"));
    EXPECT_FALSE(Family::template GetChildComponent<Image>(*object, "Top/Mark"));
  };
  lookForAll(KComponentUtil());
  KComponentUtil::Instance().OPEN_LOG_WARNING = true;
  lookForAll(WrapperHelper());
  EXPECT_THAT(TakeLog(), IsEmpty());
  lookForAll(KComponentUtil());
  EXPECT_THAT(TakeLog(), test::Lines("未找到GameObject Shop 的名为 Mark 的次级GameObject！",
                                     "未找到GameObject Shop 上类型为 platform::Image 的Component"));

  const Ref<Image> image = KComponentUtil::AddChildComponent<Image>(*object, "Top/Mark");
  EXPECT_EQ(KComponentUtil::GetChildComponent<Image>(*object, "Top/Mark"), image);
}

TEST_F(SharedPieces, AllItemsOfAListShareTheNameOfTheirSound) {
  const Ref<SceneObject> root = SceneObject::Create("Root", SceneObject::Create("above"));
  object->SetParent(root, Keep::Local);
  const Ref<SceneObject> buy = SceneObject::Create("Buy", SceneObject::Create("item_3", object));
  EXPECT_THAT([&] { KComponentUtil::GetAudioSettingPath(*buy); },
              test::Raises("\"Buy\" lies under no canvas"));
  root->Add<Canvas>();
  EXPECT_EQ(KComponentUtil::GetAudioSettingPath(*buy), "Root/Shop/item/Buy");
}

TEST_F(SharedPieces, SettersTellWhetherAValueIsNew) {
  Color color = Color::Black;
  Ref<SceneObject> chosen;
  for (const bool isNew : {true, false}) {
    EXPECT_EQ(SetPropertyUtility::SetColor(color, Color::Clear), isNew);
    EXPECT_EQ(SetPropertyUtility::SetClass(chosen, object), isNew);
  }
  EXPECT_EQ(color, Color::Clear);
  EXPECT_EQ(chosen, object);
}
}  // namespace
