#pragma once

#include <string>

class CUxBase;

// Decides what the ticker of the menus shows: important texts first, then ordinary ones, then now and then a
// sentence of the online configuration.
namespace CNotificationManager {

// Only the latest two important and nine ordinary texts wait.
void AddSystemNotification(std::string content, bool isHighPriority);
// Once a frame, with the current panel.
void UpdateInGameNotification(const CUxBase& panel);

}  // namespace CNotificationManager
