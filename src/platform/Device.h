#pragma once

// Data of the device, which the game sends to its server and to customer support.

#include <string>

namespace archery::Device {

std::string Model();
std::string Name();
std::string OperatingSystem();
std::string Locale();        // of the system: "de_DE"
std::string LanguageCode();  // of the locale: "de"
// The system's language, as the platform numbers languages: 0 to 41, alphabetical, Chinese variants last.
int SystemLanguage();
int SystemMemory();  // in MB
// Whether a D-Bus session bus runs. To be checked first: libraries would otherwise start a bus of their own.
bool HasSessionBus();

}  // namespace archery::Device
