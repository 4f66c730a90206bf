#pragma once

// Tells the entity registry how skills and projectiles are made.
void RegisterSkillClasses();
