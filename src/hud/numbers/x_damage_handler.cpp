#include "hud/numbers/x_damage_handler.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/random_utils.h"
#include "hud/numbers/attack_looks.h"
#include "lua/driver/lua_driver.h"
#include "platform/data/utf8.h"
#include "platform/ui/canvas.h"
#include "ui/controls/pieces/guard.h"
#include "view/camera/camera_manager.h"
#include "view/input/screen_util.h"

using namespace platform;

namespace {
constexpr size_t MAX_GRID_COUNT = 10;  // with more on the screen there comes no other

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

std::string_view CutPrefix(std::string_view name, int length) {
  for (; length > 0 && !name.empty(); --length) TakeCodePoint(name);
  return name;
}

bool IsInSight(Vector3 point, const Camera& camera) {
  const auto [x, y, depth] = camera.WorldToScreen(point);
  return depth > 0 && x >= 0 && x <= static_cast<float>(ScreenUtil::ScreenWidth()) && y >= 0 &&
         y <= static_cast<float>(ScreenUtil::ScreenHeight());
}

// In the field of the panel's size that the numbers lie in, whatever the shape of the screen.
Vector3 FindPlaceInField(Vector3 point, const Camera& camera) {
  const Vector3 pixel = camera.WorldToScreen(point);
  return {pixel.x * ScreenUtil::PANEL_WIDTH / static_cast<float>(ScreenUtil::ScreenWidth()),
          pixel.y * ScreenUtil::PANEL_HEIGHT / static_cast<float>(ScreenUtil::ScreenHeight()), 0};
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
  constexpr int DigitPrefix = 7, WordPrefix = 8;  // characters before the key in the name of an image
  constexpr int FirstRows = 5, FirstItems = 10;
  Shared().instance = *this;
  const NumberParts& names = NumberParts::Instance();
  SceneObject& digits = FindPart(names.Digits);
  SceneObject& words = FindPart(names.Words);
  rowTemplate = FindPart(names.RowTemplate);
  layers = {FindPart(names.LayerOfOthers), FindPart(names.LayerOfPlayer)};
  itemTemplate = digits.GetChild(0)->Require<Image>().GetOwner();
  SceneObject& items = FindPart(names.Holder);
  items.GetOrAdd<Canvas>();  // so that others aren't drawn anew with every step
  holder = items;

  for (const SceneObject* panel : {&digits, &words}) panel->GetTransform().SetLocalScale({});
  for (const SceneObject* part : {&digits, &words, rowTemplate.Get()})
    part->GetTransform().SetLocalPosition(Shared().HIDE_POSITION);
  TakeSprites(digits, DigitPrefix);
  TakeSprites(words, WordPrefix);

  for (int i = 0; i < FirstRows; ++i) {
    for (const bool isPlayer : {true, false}) idleRows[isPlayer].push_back(MakeRow(isPlayer));
  }
  for (int i = 0; i < FirstItems; ++i) idleItems.push_back(MakeItem());
  PerformaceManager::ShowDamageNumber.Set(
      Action<const PerformaceDamageData&>::Of<&XDamageHandler::CreateDamageNumber>(this));
}

SceneObject& XDamageHandler::FindPart(const std::string& name) const {
  const Ref<SceneObject> part = GetChild(name);
  if (!part) throw Error("it has no child \"{}\"", name);
  return *part;
}

void XDamageHandler::TakeSprites(const SceneObject& panel, int prefixLength) {
  for (const Ref<Image>& image : panel.GetAllInChildren<Image>()) {
    const std::string& name = image->GetOwner().GetName();
    const std::string_view key = CutPrefix(name, prefixLength);
    if (key.empty()) {
      LoggerHelper::Error(foundation::WithoutStack("{0}: {1} characters of \"{2}\" are no part of the key"),
                          panel.GetName(), prefixLength, name);
    } else {
      sprites.insert_or_assign(std::string(key), image);
    }
  }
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
  if (shownRows.size() > MAX_GRID_COUNT || !IsInSight(number.targetPosition, *camera)) return;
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
  row.Show(place, {number.mainType, anchor.x < number.sourcePosition.x, number.isPlayer});
}

void XDamageHandler::Spell(const PerformaceDamageData& number, uint64_t amount, XDamageGrid& row) {
  const hud::AttackLook* look = &hud::FindAttackLook(number.mainType);
  if (number.isPlayer) look = &hud::FindAttackLook(look->onPlayer);
  for (const auto word : {look->word, hud::FindAttackLook(number.subType).word, look->sign}) {
    if (word) AddSprite(ArtWord::Instance().*word, row);
  }
  if (look->digits == &ArtNumberType::NOTSHOW) return;

  const fmt::format_int digits(amount);
  std::string key = ArtNumberType::Instance().*look->digits + '0';
  for (const char digit : std::string_view(digits.data(), digits.size())) {
    key.back() = digit;
    AddSprite(key, row);
  }
}

void XDamageHandler::AddSprite(const std::string& key, XDamageGrid& row) {
  const auto [entry, isUnheardOf] = sprites.try_emplace(key);
  if (isUnheardOf && EnginePropUtils::Instance().IsEditor)
    LoggerHelper::Error(foundation::WithoutStack("{0} is not exist in panel"), key);
  const Ref<Image> image = entry->second;
  if (!image || image->GetPreferredSize().x <= 0) return;
  Ref<XDamageItem> item = TakeIdle(idleItems);
  if (!item) item = MakeItem();
  item->SetSprite(image->GetSprite());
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
    idleItems.insert(idleItems.end(), row->items.begin(), row->items.end());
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
