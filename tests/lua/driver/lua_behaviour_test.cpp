/*
 * Follows a Lua-backed component through its life by having its script table record the calls it
 * gets. RunMain installs the factory in Classes, Add attaches a component with one of the class
 * names, and frames and activations drive the later calls. TakeCalls empties the record, so an
 * expectation covers only what happened since the one before.
 */
#include "lua/driver/lua_behaviour.h"

#include "platform/scene/layers.h"
#include "platform/scene/scene_object.h"
#include "platform/types/type_registry.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

// The class name selects the misbehaviour; a name without a branch, such as Rain, only records.
// __init__ also records whether component.luaTable is already the new table, which must hold
// before script code runs. Level 0 in error() keeps the position out of the message, so the log
// line can be given in full.
constexpr std::string_view Classes = R"(
  function CSCALL_CREATE_LUA_BEHAVIOUR(class)
    local object = Recorder(class, 'Awake', 'OnEnable', 'Start', 'OnDisable', '__destroy__')
    function object:__init__(component)
      Record(class .. ':__init__', component.luaTable == self)
      if class == 'Eager' then component.owner.active = true end
      if class == 'Sleepy' then component.owner.active = false end
      if class == 'Shy' then component:DestroyNow() end
    end
    if class == 'Mute' then object.OnDisable = nil end
    if class == 'Clumsy' then function object:Awake() error('it stumbles', 0) end end
    return object
  end)";

class LuaBehaviourTest : public test::ScriptTest {
 protected:
  LuaBehaviourTest() { RunMain(Classes); }

  Ref<LuaBehaviour> Add(std::string_view luaClassName) const {
    return LuaBehaviour::AddLuaBehaviour(*object, TypeRegistry::Instance().Get("LuaBehaviour"), luaClassName);
  }

  const Ref<SceneObject> object = SceneObject::Create("object");
};

TEST_F(LuaBehaviourTest, TheTableHearsOfALife) {
  const Ref<LuaBehaviour> rain = Add("Rain");
  EXPECT_THAT(TakeCalls(), ElementsAre("Rain:__init__(true)", "Rain:Awake()", "Rain:OnEnable()"));
  // Two frames bring a single Start, and switching off and on again does not bring another.
  Step(FrameSeconds, 2);
  object->SetActive(false);
  object->SetActive(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("Rain:Start()", "Rain:OnDisable()", "Rain:OnEnable()"));

  const LuaTableRef table = rain->luaTable();
  DestroyNow(rain);
  EXPECT_FALSE(table);
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Rain:OnDisable()", "Rain:__destroy__()"));
}

TEST_F(LuaBehaviourTest, OnAnInactiveObjectOnlyBeginningAndEndAreHeard) {
  object->SetActive(false);
  const Ref<LuaBehaviour> rain = Add("Rain");
  DestroyNow(rain);
  EXPECT_THAT(TakeCalls(), ElementsAre("Rain:__init__(true)", "Rain:__destroy__()"));

  Add("Snow");
  object->SetActive(true);
  Step();
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Snow:__init__(true)", "Snow:Awake()", "Snow:OnEnable()", "Snow:Start()"));
}

TEST_F(LuaBehaviourTest, OneThatActivatesOrDestroysItselfHearsNothingTwice) {
  object->SetActive(false);
  // The activation happens inside __init__, yet Awake and OnEnable come after it, once each.
  Add("Eager");
  EXPECT_THAT(TakeCalls(), ElementsAre("Eager:__init__(true)", "Eager:Awake()", "Eager:OnEnable()"));

  // Eager left the object active. Shy destroys itself in __init__, so Add returns an empty
  // reference, and Awake is not heard although OnDisable is.
  EXPECT_FALSE(Add("Shy"));
  EXPECT_THAT(TakeCalls(), ElementsAre("Shy:__init__(true)", "Shy:OnDisable()", "Shy:__destroy__()"));
}

TEST_F(LuaBehaviourTest, OneThatFailsAsItAwakesIsThereAllTheSame) {
  EXPECT_TRUE(Add("Clumsy"));
  EXPECT_THAT(TakeCalls(), ElementsAre("Clumsy:__init__(true)", "Clumsy:OnEnable()"));
  EXPECT_THAT(TakeLog(), Lines("Clumsy.Awake: it stumbles"));
}

TEST_F(LuaBehaviourTest, OneThatDeactivatesItselfIsNotToldThatItIsOn) {
  // Deactivated in __init__, it gets OnDisable before Awake; OnEnable waits until the object is
  // switched on.
  Add("Sleepy");
  EXPECT_THAT(TakeCalls(), ElementsAre("Sleepy:__init__(true)", "Sleepy:OnDisable()", "Sleepy:Awake()"));
  object->SetActive(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("Sleepy:OnEnable()"));
}

TEST_F(LuaBehaviourTest, AMissingMethodIsReportedAtEachCall) {
  const Ref<LuaBehaviour> mute = Add("Mute");
  for (const bool on : {false, true, false}) mute->SetEnabled(on);
  EXPECT_THAT(TakeLog(),
              Lines("OnDisable function not found in Mute", "OnDisable function not found in Mute"));
}

TEST_F(LuaBehaviourTest, WithoutTableOrStateItIsSilent) {
  // This one has no class name and so no table. Rain has one, but the Lua state is gone before it
  // is switched off and destroyed.
  object->Add("LuaBehaviour");
  Add("Rain");
  Step();
  TakeCalls();
  LuaDriver::Instance()->Destroy();
  object->SetActive(false);
  Destroy(object);
  Step();
  EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(LuaBehaviourTest, ScriptsAddThemToo) {
  LuaDriver::Instance()
      ->DoString<LuaFunctionRef>(R"(return function(object)
    local rain = LuaBehaviour.AddLuaBehaviour(object, 'LuaBehaviour', 'Rain')
    rain:SetLayer('UI')
    Record('added', rain.luaClassName)
  end)")
      .Call(object);
  EXPECT_THAT(TakeCalls(), testing::Contains("added(Rain)"));
  EXPECT_EQ(object->GetLayer(), Layers::NumberOf("UI"));
}
}  // namespace
