#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/hook.h"
#include "platform/scene/component.h"
#include "resource/assembly/asset_assembler.h"

// Puts the assets of its object back as soon as that is made. The content knows it under two names.
class AssetBridge : public platform::Component {
 public:
  std::vector<AssetEntry> entries;

 private:
  void OnCreated() override { AssetAssembler::Parse(GetOwner(), entries); }
};
class AssetBridgeEx final : public AssetBridge {};

// Hands its text to whoever can read it. So far nobody can.
class AssetJsonBridge final : public platform::Component {
 public:
  static inline platform::Hook<void(platform::SceneObject& object, std::string_view content)> ParseJson{
      "AssetJsonBridge.ParseJson", platform::WhenUnset::StaySilent};

  std::string content;

 private:
  void OnCreated() override { ParseJson(GetOwner(), content); }
};

// Content may carry it. It does nothing.
class AssetComponentBridge final : public platform::Component {};
