#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/hook.h"
#include "platform/scene/component.h"
#include "resource/assembly/asset_assembler.h"

// The base of bridges, which put the assets of their object back. In a copy the whole tree has its assets
// before the first call to any component. In a loaded scene each bridge has its own turn, so there it must be
// the first component of its object.
class AssemblingComponent : public platform::Component {
 protected:
  virtual void Assemble() = 0;

 private:
  void OnCreated() final {
    if (!std::exchange(isDone, true)) Assemble();
  }
  void FinishCopy(const platform::Component&) final {
    platform::RunLogged([this] { return Describe(); }, [this] { OnCreated(); });
  }

  bool isDone = false;
};

// Content knows this bridge under two names.
class AssetBridge : public AssemblingComponent {
 public:
  std::vector<AssetEntry> entries;

 private:
  void Assemble() override { AssetAssembler::Parse(GetOwner(), entries); }
};
class AssetBridgeEx final : public AssetBridge {};

// Hands its text to whoever sets the hook. Nothing in the client does.
class AssetJsonBridge final : public platform::Component {
 public:
  static inline platform::Hook<void(platform::SceneObject& object, std::string_view content)> ParseJson{
      "AssetJsonBridge.ParseJson", platform::WhenUnset::StaySilent};

  std::string content;

 private:
  void OnCreated() override { ParseJson(GetOwner(), content); }
};

// Content may carry this component, which does nothing.
class AssetComponentBridge final : public platform::Component {};
