/*
 * Keeps the table that tells in which atlas each sprite lies, and gives parameters, sprites, atlas
 * objects and icons. Init asks the pool for the text once, OnText passes it to TakeTable, and a
 * pool job reads it there. Then the table is stored and those queued by WhenLoaded are called. The
 * table, the queue, the names already logged and the sprites found so far live in one Atlases
 * singleton.
 */
#include "ui/atlas/game_atlas_utils.h"

#include <functional>
#include <optional>
#include <set>
#include <unordered_map>
#include <utility>
#include <vector>

#include "config/lookups/icon_lookups.h"
#include "engine/core/constants/color_define.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/format.h"
#include "foundation/text/number_text.h"
#include "platform/core/delegate.h"
#include "platform/core/engine_log.h"
#include "platform/core/pool_job.h"
#include "platform/data/json.h"
#include "platform/data/ordered_map.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/object_pool.h"
#include "ui/atlas/x_icon.h"

using namespace platform;

namespace {
using SpriteParams = GameAtlasUtils::SpriteParams;
using AtlasTable = OrderedMap<std::string, SpriteParams>;

struct KnownSprite {
  std::string key;
  Ref<Sprite> sprite;  // once somebody has shown it, and while it is loaded
};

struct Atlases {
  bool isAsked = false;
  std::optional<AtlasTable> table;
  std::vector<Action<>> waiting;               // for the table
  std::set<std::string, std::less<>> missing;  // the sprites and atlases of which the log has told
  std::unordered_map<std::string, KnownSprite> sprites;
};

// The reference stays good when other names are added, since an unordered_map does not move its
// elements. GetSpriteKeyByName relies on that when it hands out the key.
KnownSprite& Know(const std::string& name, std::string_view keyTemplate) {
  KnownSprite& known = Singleton<Atlases>().sprites[name];
  if (known.key.empty()) known.key = foundation::Format(keyTemplate, name);
  return known;
}

// The cells are the atlas, x and y of the place, width and height of the sprite, all four as whole
// numbers, and then width and height of the frame, which may have fractions. Further cells are
// ignored.
SpriteParams ReadSprite(const JsonView& row) {
  constexpr size_t CellCount = 7;
  std::vector<std::string_view> cells;
  for (const JsonView& cell : row.Items()) cells.push_back(cell.AsText());
  if (cells.size() < CellCount) throw Error("it has {} texts, and not {}", cells.size(), CellCount);
  const auto pixels = [&](size_t cell) {
    return static_cast<float>(foundation::ParseNumber<int32_t>(cells[cell]));
  };
  const Vector2 frame{foundation::ParseNumber<float>(cells[5]), foundation::ParseNumber<float>(cells[6])};
  // Put as a negation, the test also refuses a NaN, for which each comparison is false.
  if (!(frame.x > 0 && frame.y > 0)) throw Error("its frame has no size");
  return {std::string(cells[0]), {pixels(1), pixels(2)}, {pixels(3), pixels(4)}, frame};
}

// A damaged row costs only its sprite.
AtlasTable ReadTable(std::string_view text) {
  const std::string& path = GameAtlasUtils::Instance().ATLAS_JSON_PATH;
  AtlasTable table;
  // If the whole text cannot be parsed, the table is empty but still given back, so IsLoaded
  // becomes true and those who wait are called.
  RunLogged(path, [&] {
    const JsonDocument document(text);
    for (const JsonView& row : document.Root().Members()) {
      RunLogged([&] { return foundation::Format("{0}, sprite {1}", path, row.Name()); },
                [&] { table.Set(row.Name(), ReadSprite(row)); });
    }
  });
  return table;
}

Routine<> TakeTable(std::string text) {
  const PoolJob reading([text = std::move(text)] { return ReadTable(text); });
  Atlases& atlases = Singleton<Atlases>();
  // The table is stored before the callbacks run, so they can use GetSpriteParams, and a
  // WhenLoaded from within one calls at once.
  atlases.table = co_await reading;
  // The queue is emptied before the loop, and each callback runs on its own, so that one that
  // throws does not cost the others their call.
  for (const Action<>& callback : std::exchange(atlases.waiting, {}))
    RunLogged("what waits for the atlas table", callback);
}

void OnText(Ref<TextAsset> text) {
  if (!text) return;
  // The text is copied before the asset is released, because the job may read it after that.
  foundation::DriverHost::Start(TakeTable(std::string(text->GetText())));
  ObjectPool::Instance().Release(GameAtlasUtils::Instance().ATLAS_JSON_PATH);
}
}  // namespace

void GameAtlasUtils::Init() {
  // The flag is set before the request goes out, so a call that comes in meanwhile does not ask
  // again.
  if (std::exchange(Singleton<Atlases>().isAsked, true)) return;
  ObjectPool::Instance().GetTextAsset(Instance().ATLAS_JSON_PATH, AssetAnswer<TextAsset>::Of<&OnText>());
}

bool GameAtlasUtils::IsLoaded() { return Singleton<Atlases>().table.has_value(); }

void GameAtlasUtils::WhenLoaded(const Action<>& callback) {
  Init();
  if (IsLoaded()) return callback();
  Singleton<Atlases>().waiting.push_back(callback);
}

const SpriteParams* GameAtlasUtils::GetSpriteParams(std::string_view spriteName) {
  if (!IsLoaded()) return nullptr;
  Atlases& atlases = Singleton<Atlases>();
  const SpriteParams* params = atlases.table->Find(spriteName);
  if (!params && atlases.missing.emplace(spriteName).second)
    LoggerHelper::Error(foundation::WithoutStack("Key [{0}] not found in atlas JSON {1}"), spriteName,
                        Instance().ATLAS_JSON_PATH);
  return params;
}

const std::string& GameAtlasUtils::GetSpriteKeyByName(const std::string& spriteName,
                                                      std::string_view spriteKeyTemplate) {
  return Know(spriteName, spriteKeyTemplate).key;
}

Ref<Sprite> GameAtlasUtils::GetSprite(const std::string& spriteName, std::string_view spriteKeyTemplate) {
  KnownSprite& known = Know(spriteName, spriteKeyTemplate);
  // A sprite that was not found is not remembered as missing, so a later call tries again and
  // succeeds once its atlas is loaded.
  if (!known.sprite) known.sprite = ObjectPool::Instance().GetAssemblyObject(known.key).As<Sprite>();
  return known.sprite;
}

void GameAtlasUtils::LoadAtlas(const std::string& path, const Action<Ref<SceneObject>>& callback) {
  // A path that the manifest lacks goes to the pool only the first time. After that the request
  // ends here, and its callback is not called.
  const bool isKnown = AssetManifest::Instance().TryFindAsset(path);
  if (isKnown || Singleton<Atlases>().missing.insert(path).second)
    ObjectPool::Instance().GetGameObject(path, callback);
}

Ref<XIcon> GameAtlasUtils::AddIcon(SceneObject& parent, int32_t iconId, const IconLook& look) {
  return AddSprite(parent, icon_item_helper::GetIcon(iconId), look);
}

Ref<XIcon> GameAtlasUtils::AddSprite(SceneObject& parent, const std::string& spriteName,
                                     const IconLook& look) {
  // The object may already have an icon from an earlier look, so every switch is set again, or the
  // old ones would stay.
  const Ref<XIcon> icon = parent.GetOrAdd<XIcon>();
  if (look.resetContainer) icon->Reset();
  icon->AutoSize(look.autoSize);
  icon->FlowLight(look.flowLight);
  icon->SetSprite(spriteName, ColorDefine::GetColorById(look.colorId), look.raycastTarget, look.gray,
                  look.scale);
  return icon;
}
