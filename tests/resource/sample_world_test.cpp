#include "config/tables/xml_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "loader/files/file_access_manager.h"
#include "platform/animation/animator.h"
#include "platform/render/camera.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "proto/actdata/action_files.h"
#include "resource/sample_content_test.h"

namespace test {
namespace {
using namespace platform;

constexpr const char* EmptyModelPath = "Characters/Avatar/EmptyPrefab.prefab";

// The records of the content's action data, held against its models.
class SampleWorld : public SampleContentTest {
 protected:
  // Of several bones with a name the last counts, as for the game.
  static Ref<SceneObject> FindBone(const Ref<SceneObject>& object, std::string_view name) {
    Ref<SceneObject> found = object->GetName() == name ? object : nullptr;
    for (const Ref<SceneObject>& child : object->GetChildren()) {
      if (const Ref<SceneObject> below = FindBone(child, name)) found = below;
    }
    return found;
  }

  static void ExpectBone(const Ref<SceneObject>& model, std::string_view name) {
    EXPECT_TRUE(name.empty() || FindBone(model, name)) << name;
  }

  // For the ids in a column of a table.
  template <class Row, class Record>
  static void ExpectRecords(const proto::IdMap<Record>& records, const GameDataTable<Row>& table,
                            int32_t Row::*column) {
    EXPECT_GT(table.Count(), 0);
    for (const auto& [id, row] : table.GetEnumerator())
      EXPECT_TRUE(records.Contains((*row).*column)) << Row::FileName << ", row " << id;
  }

  const ACTSerializableData data = proto::ReadActionData([](std::string_view name) {
    return FileAccessManager::LoadBytes(std::string(proto::ActionDataFolder).append(name));
  });
};

TEST_F(SampleWorld, HasARecordForEachModelThatATableNames) {
  using namespace GameData;
  ExpectRecords(data.ActorsDict, XMLManager::monster(), &monster::__model_id);
  ExpectRecords(data.ActorsDict, XMLManager::role_data(), &role_data::__model);
  ExpectRecords(data.ActorsDict, XMLManager::throw_object(), &throw_object::__model_id);
  ExpectRecords(data.ActorsDict, XMLManager::transform(), &transform::__model);
  ExpectRecords(data.ActorsDict, XMLManager::trap(), &trap::__model_id);
  ExpectRecords(data.EquipmentDict, XMLManager::role_data(), &role_data::__default_cloth);
  ExpectRecords(data.EquipmentDict, XMLManager::role_data(), &role_data::__default_head);
  ExpectRecords(data.EquipmentDict, XMLManager::role_data(), &role_data::__default_weapon);
  ExpectRecords(data.EquipmentDict, XMLManager::wings_value(), &wings_value::__id);
}

TEST_F(SampleWorld, GivesEveryActorAModelWithTheBonesThatItsRecordNames) {
  ASSERT_FALSE(data.ActorsDict.IsEmpty());
  for (const auto& [id, actor] : data.ActorsDict) {
    SCOPED_TRACE(id);
    const Ref<SceneObject> model = GetInstance(actor->GetModelAssetPath());
    ASSERT_TRUE(model);
    for (const auto& part : model->GetAllInChildren<SkinnedMeshRenderer>()) {
      for (const auto& bone : part->bones) {
        const std::string_view name = bone->GetOwner().GetName();
        EXPECT_EQ(&FindBone(model, name)->GetTransform(), &*bone) << "Something else is called " << name;
      }
    }
    for (const Ref<Transform>& part : model->GetAllInChildren<Transform>(true))
      EXPECT_EQ(Layers::NameOf(part->GetOwner().GetLayer()), PhysicsLayerDefine::Instance().Actor)
          << "It can't be hidden";
    for (const std::string& foot : actor->FootTransList) ExpectBone(model, foot);
    for (const ACTBeHitBox& box : actor->BeHitBoxList) ExpectBone(model, box.Slot);
    for (const ACTActorMaterials& materials : actor->MaterialsList) {
      for (const ACTActorMaterial& material : materials.MaterialList) ExpectBone(model, material.meshSlot);
    }
    Destroy(model);
  }
}

TEST_F(SampleWorld, HidesFromTheMainCameraWhatIsOnTheLayersForThat) {
  const PhysicsLayerDefine& names = PhysicsLayerDefine::Instance();
  const Ref<SceneObject> camera = GetInstance("Camera/MainCamera.prefab");
  EXPECT_EQ(camera->Get<Camera>()->layers, ~Layers::MaskOfAll({names.TransparentFX, names.UI}));
  Destroy(camera);
}

TEST_F(SampleWorld, GivesAllEquipmentAPlaceOnBothVocations) {
  const Ref<SceneObject> wearers[] = {GetInstance("Characters/Avatar/101/101.prefab"),
                                      GetInstance("Characters/Avatar/102/102.prefab")};
  const auto expectPlace = [&](std::string_view name) {
    for (const Ref<SceneObject>& wearer : wearers) ExpectBone(wearer, name);
  };
  ASSERT_FALSE(data.EquipmentDict.IsEmpty());
  for (const auto& [id, equipment] : data.EquipmentDict) {
    SCOPED_TRACE(id);
    for (const auto& slot : {equipment->Slot, equipment->CitySlot, equipment->Slot2, equipment->CitySlot2})
      expectPlace(slot);
    const std::string path = proto::DropResourcesPrefix(equipment->MeshPath);
    if (path.empty() || path == EmptyModelPath) continue;
    const Ref<SceneObject> model = GetInstance(path);
    ASSERT_TRUE(model) << path;
    const std::string name = path.substr(path.rfind('/') + 1, path.rfind('.') - path.rfind('/') - 1);
    const Ref<SceneObject> part = model->FindChild(name);
    const Ref<SkinnedMeshRenderer> renderer = part ? part->Get<SkinnedMeshRenderer>() : nullptr;
    ASSERT_TRUE(renderer && renderer->mesh) << name;
    EXPECT_EQ(renderer->bones.size(), renderer->mesh->geometry->boneEnds.size());
    for (const Ref<Transform>& bone : renderer->bones) expectPlace(bone->GetOwner().GetName());
    Destroy(model);
  }
}

TEST_F(SampleWorld, GivesBothVocationsTheStatesAndBonesThatSkillsName) {
  for (const char* path : {"Characters/Avatar/101/101.prefab", "Characters/Avatar/102/102.prefab"}) {
    SCOPED_TRACE(path);
    const Ref<SceneObject> caster = GetInstance(path);
    const Ref<Animator> animator = caster->Get<Animator>();
    for (const auto& [id, skill] : data.SkillsDict) {
      // The game plays these states on every layer.
      for (const auto& event : skill->AnimationFXList) {
        for (int layer = 0; layer < animator->GetLayerCount(); ++layer) {
          const std::string_view state = event->ActionName;
          animator->Play(state, layer);
          EXPECT_EQ(animator->GetStateName(layer), state);
        }
      }
      for (const auto& event : skill->LaserVisualFXList) {
        ExpectBone(caster, event->startSlotName);
        ExpectBone(caster, event->endSlotName);
      }
    }
    for (const auto& [id, effect] : data.VisualFXsDict) ExpectBone(caster, effect->Slot);
    Destroy(caster);
  }
}
}  // namespace
}  // namespace test
