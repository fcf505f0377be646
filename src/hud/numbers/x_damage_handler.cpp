#include "hud/numbers/x_damage_handler.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/utilities/screen_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/random_utils.h"
#include "hud/numbers/attack_looks.h"
#include "lua/driver/lua_driver.h"
#include "platform/ui/canvas.h"
#include "ui/controls/pieces/guard.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
constexpr size_t ManyRows = 10;  // while there are more, no other comes

struct NumberParts : foundation::Names<NumberParts> {
  const std::string Digits = Text(11000);
  const std::string Words = Text(11001);
  const std::string RowTemplate = Text(11002);
  const std::string Holder = Text(11003);
  const std::string LayerOfOthers = Text(11004);
  const std::string LayerOfPlayer = Text(11005);
  const std::string DamageGrid = Text(11006);
  const std::string DamageItem = Text(11007);
};

bool IsInSight(Vector3 point, const Camera& camera) {
  const auto [x, y, depth] = camera.WorldToScreen(point);
  const auto [width, height] = ScreenUtils::GetSize();
  return depth > 0 && x >= 0 && x <= width && y >= 0 && y <= height;
}

// In the field of 1280 x 720 units in which the numbers lie, whatever the shape of the screen.
Vector3 FindPlaceInField(Vector3 point, const Camera& camera) {
  const Vector3 pixel = camera.WorldToScreen(point);
  const auto [width, height] = ScreenUtils::GetSize();
  return {pixel.x * ScreenUtils::Panel.x / width, pixel.y * ScreenUtils::Panel.y / height, 0};
}

void ShowByInstance(const PerformaceDamageData& number) {
  const Ref<XDamageHandler> handler = XDamageHandler::Shared().instance;
  if (handler) handler->CreateDamageNumber(number);
}

template <class T> Ref<T> TakeIdle(std::vector<Ref<T>>& pool) {
  Ref<T> taken;
  while (!taken && !pool.empty()) {
    taken = pool.back();
    pool.pop_back();
  }
  return taken;
}
}  // namespace

void XDamageHandler::OnCreated() {
  constexpr int FirstRows = 5, FirstItems = 10;
  const NumberParts& names = NumberParts::Instance();
  const SceneObject& owner = GetOwner();
  SceneObject& digits = owner.RequireChild(names.Digits);
  SceneObject& words = owner.RequireChild(names.Words);
  rowTemplate = owner.RequireChild(names.RowTemplate);
  layers = {owner.RequireChild(names.LayerOfOthers), owner.RequireChild(names.LayerOfPlayer)};
  itemTemplate = digits.GetChild(0)->Require<Image>().GetOwner();
  SceneObject& items = owner.RequireChild(names.Holder);
  items.GetOrAdd<Canvas>();  // so that others aren't drawn anew with every step
  holder = items;

  for (const SceneObject* panel : {&digits, &words}) panel->GetTransform().SetLocalScale({});
  for (const SceneObject* part : {&digits, &words, rowTemplate.Get()})
    part->GetTransform().SetLocalPosition(Shared().HIDE_POSITION);
  sprites.Collect(digits, words);

  for (int i = 0; i < FirstRows; ++i) {
    for (const bool isPlayer : {true, false}) idleRows[isPlayer].push_back(MakeRow(isPlayer));
  }
  for (int i = 0; i < FirstItems; ++i) idleItems.push_back(MakeItem());
  Shared().instance = *this;
  PerformaceManager::ShowDamageNumber.Set<ShowByInstance>();
}

void XDamageHandler::CreateDamageNumber(PerformaceDamageData number) {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera || (number.damage == 0 && !hud::FindAttackLook(number.mainType).showsZero)) return;
  if (number.isPlayer && (number.mainType == AttackType::PARRY || number.subType == AttackType::PARRY)) {
    number.mainType = AttackType::PARRY;
    number.subType = AttackType::NONE;
    number.isPlayer = false;  // it looks as with others
  }

  TakeBackEnded();
  if (shownRows.size() > ManyRows || !IsInSight(number.targetPosition, *camera)) return;
  const auto damage = static_cast<uint64_t>(number.damage);
  const uint64_t amount = number.damage < 0 ? -damage : damage;
  if (number.isPlayer && number.mainType == AttackType::TREAT) return TellOfHeal(amount);
  if (holder && holder->IsActiveInTree()) Show(number, amount, *camera);
}

void XDamageHandler::TellOfHeal(uint64_t amount) const {
  if (EnginePropUtils::Instance().IsEditor) LoggerHelper::Info("主角回血：{0}", amount);
  const Ref<LuaDriver> scripts = LuaDriver::Instance();
  if (scripts) ui::Guard(*this, [&] { scripts->CallFunction("CSCALL_PLAYER_RECOVER", amount); });
}

void XDamageHandler::Show(const PerformaceDamageData& number, uint64_t amount, const Camera& camera) {
  constexpr float Scatter[] = {-0.4f, 0.5f, -0.6f, 0.7f, -0.8f};  // metres, of the player's own numbers
  constexpr float Above = 1;                                      // metres
  constexpr int32_t Jitter = 35;
  XDamageGrid& row = TakeRow(number.isPlayer);
  Spell(number, amount, row);

  Vector3 anchor = number.targetPosition;
  if (number.isPlayer) {
    scatterIndex = (scatterIndex + 1) % std::size(Scatter);
    anchor = anchor + Vector3{Scatter[scatterIndex], Scatter[scatterIndex], 0};
  }
  Vector3 place = FindPlaceInField(anchor + Vector3{0, Above, 0}, camera);
  place.x += static_cast<float>(RandomUtils::GetRandomInt(-Jitter, Jitter));
  const bool isLeft = anchor.x < number.sourcePosition.x;
  row.Show(place, hud::GetFloatPath(hud::FindAttackLook(number.mainType).mode, isLeft, number.isPlayer));
}

void XDamageHandler::Spell(const PerformaceDamageData& number, uint64_t amount, XDamageGrid& row) {
  const AttackType type = number.isPlayer ? hud::FindAttackLook(number.mainType).onPlayer : number.mainType;
  const hud::AttackSprites& main = sprites.Of(type);
  AddSprite(main.word, row);
  AddSprite(sprites.Of(number.subType).word, row);
  AddSprite(main.sign, row);
  const fmt::format_int digits(amount);
  for (const char digit : std::string_view(digits.data(), digits.size()))
    AddSprite(main.digits[digit - '0'], row);
}

void XDamageHandler::AddSprite(Ref<Image> source, XDamageGrid& row) {
  const Ref<Sprite> sprite = source ? source->GetSprite() : nullptr;
  if (!sprite) return;
  Ref<XDamageItem> item = TakeIdle(idleItems);
  if (!item || !item->IsWhole()) item = MakeItem();
  item->SetSprite(sprite);
  row.items.push_back(item);
}

void XDamageHandler::RemoveDamageGrid(Ref<XDamageGrid> grid) const {
  if (grid) grid->Hide();
}

void XDamageHandler::RemoveItemFormList(const std::vector<Ref<XDamageItem>>& items) const {
  for (const Ref<XDamageItem>& item : items) {
    if (item) item->Hide();
  }
}

// A row keeps its pieces until the last of them has ended, however that came about.
void XDamageHandler::TakeBackEnded() {
  std::erase_if(shownRows, [this](const Ref<XDamageGrid>& row) {
    if (!row) return true;  // a script has destroyed it
    if (row->IsShown()) return false;
    idleItems.insert(idleItems.end(), row->items.rbegin(), row->items.rend());  // the next is often alike
    row->items.clear();
    idleRows[row->isPlayer].push_back(row);
    return true;
  });
}

XDamageGrid& XDamageHandler::TakeRow(bool isPlayer) {
  Ref<XDamageGrid> row = TakeIdle(idleRows[isPlayer]);
  if (!row) row = MakeRow(isPlayer);
  shownRows.push_back(row);
  return *row;
}

Ref<XDamageGrid> XDamageHandler::MakeRow(bool isPlayer) {
  SceneObject& object = *SceneObject::Copy(*rowTemplate, *layers[isPlayer]);
  object.SetName(fmt::format("{}{}", NumberParts::Instance().DamageGrid, ++rowsMade));
  UiRect::Of(object).GetTransform().SetLocalPosition({});
  const Ref<XDamageGrid> row = object.Add<XDamageGrid>();
  row->isPlayer = isPlayer;
  return row;
}

Ref<XDamageItem> XDamageHandler::MakeItem() const {
  SceneObject& object = *SceneObject::Copy(*itemTemplate, *holder);
  object.SetName(NumberParts::Instance().DamageItem);
  object.GetTransform().SetLocalPosition(Shared().HIDE_POSITION);
  return object.Add<XDamageItem>();
}
