/*
 * Makes an owner's shared life on first use, and detaches it before stopping the runs it holds.
 */
#include "platform/owner.h"

#include "platform/routine.h"

const std::shared_ptr<Owner::Life>& Owner::life() const {
    if (!m_life) m_life = std::make_shared<Life>();
    return m_life;
}

void Owner::endLife() {
    auto life = std::exchange(m_life, nullptr);
    if (!life) return;
    for (const auto& run : std::exchange(life->runs, {})) run->stop();
}

Owner::~Owner() { endLife(); }
