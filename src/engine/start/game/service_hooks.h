#pragma once

class Main;

// What the client's rooms need of those above them.
namespace engine {
void SetControlHooks();
void SetViewHooks();
void SetScriptHooks(Main& client);
void SetInspectors();
}  // namespace engine
