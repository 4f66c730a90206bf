/*
 * Hands each table to its content as a text file under Configs/Database.
 */
#include "support/Tables.h"

OwnTables::OwnTables(std::initializer_list<std::pair<std::string, std::string>> tables) {
    for (const auto& [name, text] : tables) mContent.Ship("Configs/Database/" + name + ".txt", text);
}
