#pragma once

// Tells the analytics service of exceptions that nothing handled, once a run for each place.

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

    std::set<std::string> m_dicSendExceptionMsg;  // the places that were reported
};

}  // namespace archery
