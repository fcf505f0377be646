#include "engine/core/entity/registry_test.h"

#include "foundation/text/format.h"
#include "net/definitions/def_parser.h"
#include "platform/core/singleton.h"
#include "platform/script/binding.h"
#include "support/sample_definitions.h"

namespace test {
using namespace platform;

Actor::Stage& Actor::GetStage() { return Singleton<Stage>(); }

void Actor::RegisterType() {
  TypeRegistry::Instance()
      .Add<Actor, Entity>("Actor")
      .Property(
          "level", [](const Actor&) { return uint16_t{}; }, &Actor::SetLevel)
      .Handler("OnHit", &Actor::OnHit);
}

Actor::Actor() {
  RegisterPropertySetDelegate(Conversion<uint16_t>::shape, "level");
  RegisterMethodDelegate("OnHit");
}

void Actor::SetAttr(std::string_view name, const Value& value) {
  Note("SetAttr", fmt::format("{}={}", name, foundation::ToText(value)));
}

void Actor::SetPosition(Vector3 place) {
  Entity::SetPosition(place);
  Note("SetPosition", foundation::Format("{0}", place));
}

void Actor::SetRotation(Quaternion turn) {
  Entity::SetRotation(turn);
  Note("SetRotation");
}

void Actor::Teleport(Vector3 place) {
  Entity::Teleport(place);
  Note("Teleport", foundation::Format("{0}", place));
}

void Actor::Note(std::string_view hook, std::string_view with) {
  Stage& stage = GetStage();
  stage.notes += fmt::format("{} {}{}{}, ", id, hook, with.empty() ? "" : " ", with);
  if (const auto act = stage.acts.find(hook); act != stage.acts.end()) act->second(*this);
}

RegistryTest::RegistryTest() : registry(EntityMgr::Instance()) {
  LoadSampleDefinitions();
  Actor::RegisterType();
  const Type& actor = TypeRegistry::Instance().Get("Actor");
  for (const char* type : {"Monster", "Pet", "PlayerAvatar", "SkillShowAvatar", "Peri", "UIShowEntity"}) {
    registry.RegisterEntityType(type, actor);
  }
  registry.RegisterDefaultEntityType(actor);
}

void RegistryTest::Arrive(uint32_t id, std::string_view type, Attributes attributes) {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().AOINewEntity,
                                Tell<CellAttachedInfo>(id, type, attributes));
}

void RegistryTest::Attach(uint32_t id, std::string_view type, Attributes attributes) {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().EntityAttached,
                                Tell<BaseAttachedInfo>(id, type, attributes).get());
}

void RegistryTest::Fill(AttachedInfo& record, std::string_view type, Attributes attributes) {
  record.entity = DefParser::Instance().GetEntityByName(type);
  for (const auto& [name, value] : attributes) {
    for (const auto& [id, property] : record.entity->Properties) {
      if (property->Name != name) continue;
      auto& attribute = record.props.emplace_back(PlutoDataObjectPool::Get<EntityPropertyValue>());
      attribute->Property = property;
      attribute->Value = value;
    }
  }
}
}  // namespace test
