#include "resource/loader/asset_loader.h"

#include <algorithm>
#include <utility>

#include "foundation/files/safe_path.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/text_utils.h"
#include "platform/assets/asset_kinds.h"
#include "platform/core/clock.h"
#include "platform/core/waits.h"
#include "platform/net/web_request.h"
#include "platform/scene/scene_object.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/bundle_kinds.h"
#include "resource/loader/bundle_source.h"
#include "resource/loader/loader_names.h"
#include "resource/loader/shadow_json.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/bit_cryto_ex.h"

using namespace platform;
using Way = BundleRow::Way;

namespace {
constexpr double RetrySeconds = 1;
constexpr double LongestWait = 10;  // seconds
constexpr int MostAnswersInAFrame = 10'000;

struct TheLoader {
  Ref<AssetLoader> loader;
};

struct DownloadError : Error {
  using Error::Error;
};

// Scenes and shaders are needed from their bundle, also once that is released.
bool StaysOpen(const BundleRow& row) { return IsSceneBundle(row.path) || IsShaderBundle(row.path); }

bool IsYounger(const LoadRequest* a, const LoadRequest* b) { return a->number > b->number; }
}  // namespace

AssetLoader& AssetLoader::Instance() {
  const Ref<AssetLoader> loader = Singleton<TheLoader>().loader;
  if (!loader) throw Error("no asset can be loaded before the manifest is read");
  return *loader;
}

void AssetLoader::InitAssetLoader() {
  const Ref<SceneObject> object = SceneObject::Create(LoaderNames::Instance().AssetLoader);
  object->Persist();
  Singleton<TheLoader>().loader = object->Add<AssetLoader>();
  if (!ObjectPool::Instance().IsRunInMemory) BundleSource::Instance().InitExternalExistsFilesDict();
}

void AssetLoader::OnCreated() {
  const std::string& key = ObjectPool::Instance().SockpuppetCode;
  if (!key.empty()) RunLogged("SockpuppetCode", [&] { descrambler = BitCrytoEx(key); });
  for (int i = 0; i < COCURRENT_LOADING_COUNT; ++i) Start(KeepLoading());
  Start(KeepAnswering());
}

void AssetLoader::OnFrame() {
  const double now = EnginePropUtils::Now();
  if (now - lastDeleteAssetTime <= static_cast<float>(DELETE_ASSET_INTERVAL)) return;
  lastDeleteAssetTime = now;
  ObjectPool::Instance().DeleteZeroReferencedAsset();
}

void AssetLoader::OnDestroyed() {
  for (const BundleRow& row : BundleTable::Instance().All()) {
    if (row.bundle && StaysOpen(row)) row.bundle->Unload(false);
  }
}

// Loading.

void AssetLoader::Enqueue(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  if (row.isActive || row.way != Way::Idle) return;
  row.way = Way::Queued;
  queue.push_back(place);
}

Routine<> AssetLoader::KeepLoading() {
  for (;;) {
    while (queue.empty()) co_await NextFrame();
    const BundlePlace place = queue.front();
    queue.pop_front();
    BundleRow& row = BundleTable::Instance()[place];
    row.way = Way::Loading;
    ++loading;
    ++started;

    std::optional<std::string> failure;
    bool isDownload = false;
    try {
      co_await Load(place);
    } catch (const DownloadError& error) {
      failure = error.what();
      isDownload = true;
    } catch (const std::exception& error) {
      failure = error.what();
    }

    --loading;
    row.way = Way::Idle;
    if (failure) Fail(place, *failure, isDownload);
    AnswerWaiting(row, false);
    if (ObjectPool::Instance().IsWWW) co_await NextFrame();
  }
}

Routine<> AssetLoader::Load(BundlePlace place) {
  return BundleTable::Instance()[place].memory.IsLoadFromFileSystem() ? LoadDescription(place)
                                                                      : LoadBundle(place);
}

// Loads a description that lies in the package, and in no bundle.
Routine<> AssetLoader::LoadDescription(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  const LoaderNames& names = LoaderNames::Instance();
  const size_t end = row.path.rfind(names.U_SUFFIX);
  const std::string text = ObjectPool::Instance().GetJson(
      foundation::SafePath::JoinName(names.ShadowFolder, foundation::LowerCased(row.path.substr(0, end))));
  if (text.empty()) throw Error("the package has no such description");
  co_await ShadowJson::Instance().ReadJsonDataAsyn(row.path, text);

  const Ref<TextAsset> description = TextAsset::Create(text);
  const std::string file = row.path.substr(row.path.rfind('$') + 1);
  description->name = file.substr(0, file.find('.'));
  FileObject(row, row.path, description);
  MarkActive(place);
}

Routine<> AssetLoader::LoadBundle(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  const Ref<Bundle> bundle = co_await Fetch(row);
  if (!bundle) throw Error("there is no such file");
  row.mayCome = row.hasFailed = false;
  if (!row.parseWhenLoaded) co_return bundle->Unload(false);
  if (row.bundle) row.bundle->Unload(false);  // its release may have left it open
  row.bundle = bundle;
  co_await FileBundle(row, bundle);
  ++row.loads;
  MarkActive(place);
  if (row.memory.ClosesFile()) bundle->Unload(false);
}

Routine<Ref<Bundle>> AssetLoader::Fetch(BundleRow& row) {
  BundleSource& source = BundleSource::Instance();
  const auto [url, takesRequest, isScrambled] = source.GetAssetUrl(row.path);
  row.mayCome = row.memory.IsExternalAsset() && !source.IsStored(row.path);
  if (!takesRequest && !ObjectPool::Instance().IsAsnycLoad) co_return Bundle::FromFile(url);
  if (!takesRequest) {
    const auto file = Bundle::RequestFromFile(url);
    co_await Done(file);
    co_return file->GetResult();
  }

  const auto request = WebRequest::Get(url);
  co_await Done(request);
  if (!request->GetError().empty()) throw DownloadError("{}: {}", url, request->GetError());
  row.mayCome = false;  // nothing else will come, even if this is no bundle
  if (isScrambled) co_return Bundle::FromBytes(Descrambled(request->GetBytes()));
  const Ref<Bundle> bundle = request->GetBundle();
  source.SaveToExternal(row.path, request->GetBytes());
  co_return bundle;
}

std::string AssetLoader::Descrambled(std::string bytes) {
  if (descrambler) {
    descrambler->Reset();
    descrambler->Decode(bytes);
  }
  return bytes;
}

// What may still come is awaited. A download gets one more chance in its life. All else is given up.
void AssetLoader::Fail(BundlePlace place, std::string_view reason, bool isDownload) {
  BundleRow& row = BundleTable::Instance()[place];
  const bool isToldAlready = row.hasFailed && (row.mayCome || isDownload);
  if (!isToldAlready)
    EngineLog::Error(fmt::format("Loading error in {}, the reason is {}", row.path, reason));
  row.hasFailed = true;
  if (row.mayCome) {
    row.way = Way::Queued;
    Start(TryAgainLater(place));
  } else if (isDownload && ++row.failures == 1) {
    Enqueue(place);
  } else {
    MarkActive(place);
  }
}

Routine<> AssetLoader::TryAgainLater(BundlePlace place) {
  co_await RealSeconds(RetrySeconds);
  queue.push_back(place);
}

void AssetLoader::MarkActive(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  row.isActive = true;
  AnswerWaiting(row, true);
}

// Answering.

void AssetLoader::LoadAssetList(std::span<const BundlePlace> bundles, const Action<>& callback,
                                bool parseWhenLoaded) {
  if (freeRequests.empty())
    freeRequests.push_back(requests.emplace_back(std::make_unique<LoadRequest>()).get());
  LoadRequest& request = *freeRequests.back();
  freeRequests.pop_back();
  ++unanswered;
  request.number = ++lastNumber;
  request.bundles.assign(bundles.begin(), bundles.end());
  request.parseWhenLoaded = parseWhenLoaded;
  request.callback = callback;
  request.missing = 0;

  for (const BundlePlace place : bundles) {
    BundleRow& row = BundleTable::Instance()[place];
    row.parseWhenLoaded |= parseWhenLoaded;
    if (parseWhenLoaded) ++row.requests;
    if (parseWhenLoaded ? row.isActive : BundleSource::Instance().IsStored(row.path)) continue;
    Enqueue(place);
    row.waiting.push_back(&request);
    ++request.missing;
  }
  if (request.missing == 0) PutInTurn(request);
}

Routine<> AssetLoader::KeepAnswering() {
  for (;;) {
    AnswerRequests();
    co_await NextFrame();
  }
}

// `hasObjects` tells what has come: the objects, or maybe the copy.
void AssetLoader::AnswerWaiting(BundleRow& row, bool hasObjects) {
  if (row.waiting.empty() || (!hasObjects && !BundleSource::Instance().IsStored(row.path))) return;
  std::erase_if(row.waiting, [&](LoadRequest* request) {
    if (request->parseWhenLoaded != hasObjects) return false;
    if (--request->missing == 0) PutInTurn(*request);
    return true;
  });
}

void AssetLoader::PutInTurn(LoadRequest& request) {
  done.push_back(&request);
  std::ranges::push_heap(done, IsYounger);
}

// A callback may ask for more, and what is there already is answered in the same round. A callback that asks
// again and again must not hold the frame for ever.
void AssetLoader::AnswerRequests() {
  for (int answers = 0; !done.empty() && answers < MostAnswersInAFrame; ++answers) {
    std::ranges::pop_heap(done, IsYounger);
    LoadRequest& request = *done.back();
    done.pop_back();
    for (const BundlePlace place : request.bundles) {
      if (request.parseWhenLoaded) --BundleTable::Instance()[place].requests;
    }
    --unanswered;
    const Action<> callback = std::exchange(request.callback, nullptr);
    freeRequests.push_back(&request);
    RunLogged("the answer to a request for assets", callback);
  }
}

Routine<> AssetLoader::WaitForLoadingAsset() {
  const double start = Clock::RealTime();
  while (IsNeedLoadingAsset()) {
    co_await NextFrame();
    if (Clock::RealTime() - start <= LongestWait) continue;
    EngineLog::Error("WaitForLoadingAsset 超时！");
    co_return PrintAssetLoadedCallbackList();
  }
}

void AssetLoader::PrintAssetLoadedCallbackList() const {
  std::string text = "remain resources: \n";
  for (const BundleRow& row : BundleTable::Instance().All()) {
    for (const LoadRequest* request : row.waiting)
      text += row.path + (request->parseWhenLoaded ? " x/n" : " y/n");
  }
  EngineLog::Error(text);
}

Routine<> AssetLoader::CallNextFrame(Action<> callback) {
  co_await NextFrame();
  callback();
}

// Taking away.

void AssetLoader::DeleteAssetImmediate(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  if (!row.isActive) {
    if (EnginePropUtils::Instance().IsEditor && !IsSceneBundle(row.path))
      EngineLog::Error(fmt::format("Key [{}] not found in ActiveAssetDict!", row.path));
    return;
  }
  row.isActive = false;
  row.hasFailed = false;
  for (const std::string& key : std::exchange(row.keys, {})) {
    if (!ActiveObjects::Instance().Remove(key))
      EngineLog::Error(fmt::format("Key [{}] not found in ActiveObjectDict !!", key));
  }
  for (const Ref<Object>& object : std::exchange(row.unfiled, {})) DestroyStored(object);
  if (row.bundle && !StaysOpen(row)) row.bundle->Unload(false);
}

void AssetLoader::UnloadEngineAssetBundle(BundlePlace place) {
  BundleRow& row = BundleTable::Instance()[place];
  if (!row.bundle || !IsSceneBundle(row.path)) return;
  row.bundle->Unload(false);
  DeleteAssetImmediate(place);
}
