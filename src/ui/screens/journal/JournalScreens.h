#pragma once

// Makes the journal and the popups of the invitation codes known by their names.
void RegisterJournalScreens();
