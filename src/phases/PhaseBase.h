#pragma once

#include "core/CommonDefine.h"
#include "core/MonoBehaviourObject.h"

namespace archery {

// One state of the whole game (title, lobby, hunt, ...), on an object of its own in the scene "Main".
class PhaseBase : public MonoBehaviourObject {
public:
    virtual CommonDefine::Phase Id() const = 0;

    void Init() { OnInit(); }
    void Enter() { OnEnter(); }
    void Leave() { OnLeave(); }

protected:
    virtual void OnInit() {}
    virtual void OnEnter() {}
    virtual void OnLeave() {}
};

}  // namespace archery
