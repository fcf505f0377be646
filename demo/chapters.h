#pragma once

#include <string_view>

#include "demo/tour.h"

namespace demo {
struct Chapter {
  std::string_view name;
  std::string_view title;
  void (*play)(Tour& tour);
};

// Each chapter is a file in chapters/.
void PlayGame(Tour& tour);
void PlayKernel(Tour& tour);
void PlayFoundation(Tour& tour);
void PlayBoot(Tour& tour);
void PlayPatch(Tour& tour);
void PlayProgram(Tour& tour);
void PlayVideo(Tour& tour);
void PlayTables(Tour& tour);
void PlayRecords(Tour& tour);
void PlayConnection(Tour& tour);
void PlayWorld(Tour& tour);
void PlayAssets(Tour& tour);
void PlayPacks(Tour& tour);
void PlayGallery(Tour& tour);
void PlayEffects(Tour& tour);
void PlayCharacters(Tour& tour);
void PlayEquipment(Tour& tour);
void PlayCamera(Tour& tour);
void PlayInput(Tour& tour);
void PlayPanel(Tour& tour);
void PlayShop(Tour& tour);
void PlayBag(Tour& tour);
void PlayFair(Tour& tour);
void PlayScreen(Tour& tour);
void PlayPaths(Tour& tour);
void PlayScenes(Tour& tour);
void PlayLate(Tour& tour);
void PlayCreatures(Tour& tour);
void PlayDrops(Tour& tour);
void PlayMovement(Tour& tour);
void PlayBuffs(Tour& tour);
void PlaySkills(Tour& tour);
void PlayPreview(Tour& tour);
void PlayFight(Tour& tour);
void PlayHud(Tour& tour);
void PlaySettings(Tour& tour);
void PlayUploads(Tour& tour);
void PlayServices(Tour& tour);
void PlayConsole(Tour& tour);
void PlayReskin(Tour& tour);

inline constexpr Chapter Chapters[] = {
    {"game",
     "a client's whole life: it updates itself, a player travels, fights, loses the line and comes back",
     PlayGame},
    {"kernel", "objects, frames, routines and scripts", PlayKernel},
    {"foundation", "texts, timers, events, table texts and the log", PlayFoundation},
    {"boot", "from the first screen to the main script", PlayBoot},
    {"patch", "an installed client takes two patches, and is stopped among them", PlayPatch},
    {"program", "a newer program, over a line that breaks off and through the host", PlayProgram},
    {"video", "the start-up video and those of the game, watched to the end and skipped", PlayVideo},
    {"tables", "rows read on demand, reloaded and patched", PlayTables},
    {"records", "action data and a server's message, as bytes and back", PlayRecords},
    {"connection", "log in, lose the line, and come back without losing a call", PlayConnection},
    {"world", "the scripts log in, and entities hear the server", PlayWorld},
    {"assets", "a scene with its tents comes out of bundles, and goes again", PlayAssets},
    {"packs", "a phone fetches the rest of the world while somebody plays, and a dummy becomes a drake",
     PlayPacks},
    {"gallery", "the people, beasts and things of the sample world, as the camera sees them", PlayGallery},
    {"effects", "two characters try the effects on each other, and time runs slowly", PlayEffects},
    {"characters", "a guard runs over a hill and rides, a wolf dies, and the next one lives", PlayCharacters},
    {"equipment", "a creature changes its clothes, lights up, rides and hides its wing", PlayEquipment},
    {"camera", "the camera follows a guard, locks on a wolf, flies, and outlives the scene", PlayCamera},
    {"input", "fingers steer a guard and touch the world, and then mouse and keys do", PlayInput},
    {"panel", "a finger fills in a form: a name, boxes, a slider, a list, a long text and a button",
     PlayPanel},
    {"shop", "a finger goes through a hundred goods, turns one, and buys it for somebody", PlayShop},
    {"bag", "a player goes through her bag, sells what she finds there, and gains two levels", PlayBag},
    {"fair", "a player looks at swords, turns a wheel, fights a drake and tells of all that in the chat",
     PlayFair},
    {"screen", "a phone measures itself; the picture glows, flashes, blurs and gets dark", PlayScreen},
    {"paths", "a way around walls, on foot and in the air", PlayPaths},
    {"scenes", "a player goes from scene to scene, and one is left before it stands", PlayScenes},
    {"late", "a player comes into the camp, and textures come as she looks round", PlayLate},
    {"creatures", "a player meets others; a wolf dies, and she travels and rides", PlayCreatures},
    {"drops", "a wolf drops three things, which bounce, lie under their names and are taken", PlayDrops},
    {"movement", "a player runs after the server, and another round a wall, at it and over it", PlayMovement},
    {"buffs", "buffs come, work and go, and the player chooses whom to fight", PlayBuffs},
    {"skills", "a player casts at a wolf, charges a blow, and then fights without the server", PlaySkills},
    {"preview", "a guard tries his skills on a wolf and a straw dummy, without a server", PlayPreview},
    {"fight", "a wolf bites and a drake breathes fire, first by the server's rules and then by the client's",
     PlayFight},
    {"hud", "a player turns her skills, finds a guard by the map, and is healed just in time", PlayHud},
    {"settings", "a player among others changes what she sees and hears, and fights a wolf", PlaySettings},
    {"uploads", "the operator hears of a start, an error and yesterday's log", PlayUploads},
    {"services", "a player logs in through her phone, looks at her friends and takes a photo of herself",
     PlayServices},
    {"console", "a developer looks inside the running client, and tells it what to do", PlayConsole},
    {"reskin", "a build under another name has the same camp in other colours and sizes", PlayReskin},
};
}  // namespace demo
