#pragma once

// What the game tells its server and the support about the device.

#include <string>

namespace archery::Device {

std::string Model();
std::string Name();
std::string OperatingSystem();
// As the platform numbers its languages, 0 to 41: alphabetical, Chinese variants last.
int SystemLanguage();

}  // namespace archery::Device
