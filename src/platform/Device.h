#pragma once

// What the game knows of the device and tells its server and the support.

#include <string>

namespace archery::Device {

std::string Model();
std::string Name();
std::string OperatingSystem();
std::string Locale();        // of the system: "de_DE"
std::string LanguageCode();  // of that: "de"
// The same as the platform numbers its languages, 0 to 41: alphabetical, Chinese variants last.
int SystemLanguage();
int SystemMemory();  // in MB
// Asked for one that does not run, libraries would start a session bus of their own.
bool HasSessionBus();

}  // namespace archery::Device
