#include "ui/controls/register_types.h"

#include "platform/script/binding.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/image_looks.h"
#include "ui/controls/image_wrapper.h"
#include "ui/controls/images_provider.h"
#include "ui/controls/layout_data.h"
#include "ui/controls/plain_wrappers.h"
#include "ui/controls/slider_wrapper.h"
#include "ui/controls/sort_order.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/controls/text_wrapper.h"
#include "ui/controls/toggle_group_wrapper.h"

namespace ui {
namespace {
using namespace platform;

// Masks need no word from a graphic, but scripts may still call the last one.
template <class Graphic> void AddRebuildRequests(Rows<Graphic> rows) {
  rows.Method("SetAllDirty", &Graphic::SetAllDirty)
      .Method("SetLayoutDirty", &Graphic::SetLayoutDirty)
      .Method("SetDimensionsDirty", &Graphic::SetDimensionsDirty)
      .Method("SetContinuousDimensionDirty", &Graphic::SetContinuousDimensionDirty)
      .Method("ForceRecalculateMaskable", [](Graphic&) {});
}

template <class Control> void AddGameStyle(Rows<Control> rows) {
  rows.Saved("custom", &Control::custom)
      .Saved("gameStyle", &Control::gameStyle)
      .Method("IsCustom", &Control::IsCustom)
      .Method("GetGameStyle", &Control::GetGameStyle)
      .Method("SetGameStyle", &Control::SetGameStyle);
}

void RegisterImages(TypeRegistry& types) {
  AddRebuildRequests(types.Add<ImageWrapper, Image>("ImageWrapper")
                         .Saved("spriteKey", &ImageWrapper::spriteKey)
                         .Saved("materialKey", &ImageWrapper::materialKey)
                         .Saved("spriteKeyTemplate", &ImageWrapper::spriteKeyTemplate)
                         .Saved("ForIOSVest", &ImageWrapper::ForIOSVest)
                         .Method("SetGray", &ImageWrapper::SetGray)
                         .Method("SetBlur", &ImageWrapper::SetBlur)
                         .Method("SetMaterial", &ImageWrapper::SetMaterial)
                         .Method("SetGameStyle", &ImageWrapper::SetGameStyle));
  types.Add<ImagesProvider, Component>("ImagesProvider").Saved("itemsRoot", &ImagesProvider::itemsRoot);
  types.Add<ImagesProviderProxy, Component>("ImagesProviderProxy");
  Looks::Add("PanelImage", PlainImage);
  Looks::Add("GrayImage", GrayImage);
  Looks::Add("BlurredImage", BlurredImage);
  Looks::Add("FlowLitImage", FlowLitImage);
}

void RegisterTexts(TypeRegistry& types) {
  Rows<TextWrapper> text = types.Add<TextWrapper, Label>("TextWrapper")
                               .Saved("langId", &TextWrapper::langId)
                               .Saved("fontKey", &TextWrapper::fontKey);
  AddRebuildRequests(text);
  AddGameStyle(text);
  AddGameStyle(types.Add<TextMeshWrapper, RichLabel>("TextMeshWrapper")
                   .Saved("langId", &TextMeshWrapper::langId)
                   .Saved("fontKey", &TextMeshWrapper::fontKey)
                   .Saved("materialKey", &TextMeshWrapper::materialKey)
                   .Method("GetFontAssets", &TextMeshWrapper::GetFontAssets));
  types.Add<TMPAssets, Component>("TMPAssets")
      .Saved("fontAsset", &TMPAssets::fontAsset)
      .Saved("fontMatrials", &TMPAssets::fontMatrials)
      .Saved("spriteAsset", &TMPAssets::spriteAsset);
}

void RegisterButtons(TypeRegistry& types) {
  AddGameStyle(types.Add<ButtonWrapper, Button>("ButtonWrapper")
                   .Saved("clickSoundId", &ButtonWrapper::clickSoundId)
                   .Saved("hasClickAnim", &ButtonWrapper::hasClickAnim)
                   .Saved("guideName", &ButtonWrapper::guideName)
                   .Method("SetInteractable", &ButtonWrapper::SetInteractable));
  types.Add<StateButtonWrapper, ButtonWrapper>("StateButtonWrapper")
      .Saved("upTransform", &StateButtonWrapper::upTransform)
      .Saved("downTransform", &StateButtonWrapper::downTransform);
}

void RegisterToggles(TypeRegistry& types) {
  AddGameStyle(types.Add<ToggleWrapper, Toggle>("ToggleWrapper")
                   .Saved("clickSoundId", &ToggleWrapper::clickSoundId)
                   .Property("Visible", &ToggleWrapper::IsVisible, &ToggleWrapper::SetVisible)
                   .Method("ToggleCheckmark", &ToggleWrapper::ToggleCheckmark)
                   .Method("SetInteractable", &ToggleWrapper::SetInteractable));
  types.Add<ToggleGroupWrapper, ToggleGroup>("ToggleGroupWrapper");
}

void RegisterPlainControls(TypeRegistry& types) {
  types.Add<SliderWrapper, Slider>("SliderWrapper");
  types.Add<RawImageWrapper, RawImage>("RawImageWrapper");
  types.Add<ScrollbarWrapper, Scrollbar>("ScrollbarWrapper");
  types.Add<ScrollRectWrapper, ScrollRect>("ScrollRectWrapper");
  types.Add<DropdownWrapper, Dropdown>("DropdownWrapper");
  types.Add<InputFieldWrapper, InputField>("InputFieldWrapper");
  types.Add<InputFieldMeshWrapper, InputField>("InputFieldMeshWrapper");
}

void RegisterLayoutData(TypeRegistry& types) {
  types.Add<ParticleSystemWrapper, Component>("ParticleSystemWrapper")
      .Saved("lifeTime", &ParticleSystemWrapper::lifeTime);
  types.Add<BuildHelper, Component>("BuildHelper")
      .Saved("type", &BuildHelper::type)
      .Saved("name", &BuildHelper::name)
      .Saved("param", &BuildHelper::param);
}

void RegisterSortOrders(TypeRegistry& types) {
  using Agent = SortOrderedRenderAgent;
  types.Add<SortOrderBase, Component>("SortOrderBase").Saved("order", &SortOrderBase::order);
  types.Add<SortOrder, SortOrderBase>("SortOrder");
  types.Add<Agent, Component>("SortOrderedRenderAgent")
      .Field("refreshByPanels", &Agent::Switches::refreshByPanels, Agent::Shared)
      .Method("ReorderAll", &Agent::ReorderAll)
      .Method("ForceReorderAll", &Agent::ForceReorderAll)
      .Field("order", &Agent::order);
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  RegisterImages(types);
  RegisterTexts(types);
  RegisterButtons(types);
  RegisterToggles(types);
  RegisterPlainControls(types);
  RegisterLayoutData(types);
  RegisterSortOrders(types);
}
}  // namespace ui
