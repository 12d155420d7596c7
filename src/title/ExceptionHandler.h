#pragma once

// Reports uncaught exceptions to the analytics service: once per run for each place in the code.

#include <set>
#include <string>

#include "core/MonoSingleton.h"

namespace archery {

class ExceptionHandler : public MonoSingleton<ExceptionHandler> {
public:
    void OnAwake() override;
    void OnDestroyed() override;

private:
    void send(const std::string& condition, std::string stack);

    std::set<std::string> m_dicSendExceptionMsg;  // places already reported
};

}  // namespace archery
