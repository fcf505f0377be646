#pragma once

class EntityCreature;

// How the player's settings let him see a creature. A setting that changes applies these to all who are
// there, and a creature to itself when its model has come. What lies on a model does nothing without one.
namespace chosen_look {
// False if the player wants to see nothing of it.
bool IsWanted(const EntityCreature& creature);
void Show(EntityCreature& creature);
// Leaves bosses as they are while only the other monsters are hidden.
void ShowMonster(EntityCreature& monster);
void ShowPetOf(EntityCreature& owner);
void ShowFabaoOf(EntityCreature& owner);

void ShowSkin(EntityCreature& player);
void ShowManteau(EntityCreature& player);
void ShowGuard(EntityCreature& wearer);
void ShowWing(EntityCreature& wearer);
void ShowFlow(EntityCreature& other);
void ShowSkillFx(EntityCreature& other);
void ShowEquipFx(EntityCreature& wearer);
}  // namespace chosen_look
