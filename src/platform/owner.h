#pragma once

#include <memory>
#include <vector>

class Run;

// Something that handlers and routines belong to. When it goes, its routines stop and its handlers are
// no longer called.
class Owner {
public:
    struct Life {
        std::vector<std::shared_ptr<Run>> runs;
    };

    Owner() = default;
    Owner(const Owner&) {}
    Owner& operator=(const Owner&) { return *this; }
    virtual ~Owner();

    const std::shared_ptr<Life>& life() const;

    // Stops its routines and handlers at once; later ones work again. The destructor does so only when the
    // members of a derived class are gone.
    void endLife();

private:
    mutable std::shared_ptr<Life> m_life;
};
