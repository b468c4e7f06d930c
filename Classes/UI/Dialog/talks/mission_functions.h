#pragma once

#include "Classes/att/mission_attributes.h"
#include "Classes/att/populace_function_effector.h"

#include <vector>

namespace Hollowmere {

using pyx_singlebyte::XString;

/** A character's function for one quest. It shows a text and a command that continues the quest.
 *  Created again for each conversation. */
class PopulaceFunction_Mission_Effector : public PopulaceFunctionEffector {
public:
    bool OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                       const std::shared_ptr<QVPopulaceUnit>& npc) const override;
    virtual XString getTalkContent() const = 0;
    const REF<PopulaceFunctionEffector>& get_Command() const { return command_; }
    /** Null when there is no such quest. */
    const MissionAttribute* get_Mission() const { return mission_.get(); }

protected:
    PopulaceFunction_Mission_Effector(uint32_t id, const char* icon);
    /** Null without a record. */
    XString textOf(const LString MissionAttribute::*text) const;
    void setCommand(PopulaceFunctionEffector* command, const LString MissionAttribute::*text,
                    const char* missing);

    const uint32_t id_;

private:
    REF<MissionAttribute> mission_;
    REF<PopulaceFunctionEffector> command_;
};

/** A quest that can be accepted. */
class AcceptTaskFunctionEffector : public PopulaceFunction_Mission_Effector {
public:
    explicit AcceptTaskFunctionEffector(uint32_t id);
    REF<PopulaceFunctionEffector> Clone() const override;
    int CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const override;
    XString getTalkContent() const override { return textOf(&MissionAttribute::AcceptDesc); }
};

/** An accepted quest that is not completed. */
class AcceptedTaskFunctionEffector : public PopulaceFunction_Mission_Effector {
public:
    explicit AcceptedTaskFunctionEffector(uint32_t id);
    REF<PopulaceFunctionEffector> Clone() const override;
    int CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const override;
    XString getTalkContent() const override { return textOf(&MissionAttribute::UnderwayDesc); }
};

/** A quest that can be handed in. */
class CompleteTaskFunctionEffector : public PopulaceFunction_Mission_Effector {
public:
    explicit CompleteTaskFunctionEffector(uint32_t id);
    REF<PopulaceFunctionEffector> Clone() const override;
    int CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const override;
    XString getTalkContent() const override { return textOf(&MissionAttribute::CompleteDesc); }
};

/** A quest that the hero had done before it was given: the character has seen it, and takes it back
 *  or sends the hero on. `Function` is what it would offer otherwise. */
template <class Function>
class SeenTaskFunctionEffector : public Function {
public:
    using Function::Function;
    REF<PopulaceFunctionEffector> Clone() const override {
        return REF<PopulaceFunctionEffector>(new SeenTaskFunctionEffector(*this));
    }
    XString getTalkContent() const override {
        return this->get_Mission()->SeenDesc.IsEmpty() ? Function::getTalkContent()
                                                       : this->textOf(&MissionAttribute::SeenDesc);
    }
};

using PopulaceFunctions = std::vector<REF<PopulaceFunctionEffector>>;

/** All quests of a character: first those that can be handed in, then those that can be accepted,
 *  then the others. */
PopulaceFunctions MissionFunctionsOf(const QVPopulaceUnit& npc);

/** For each quest that sent the hero to hear this character: the way to who waits for the answer.
 */
PopulaceFunctions ReportsAbout(const QVPopulaceUnit& npc);

} // namespace Hollowmere
