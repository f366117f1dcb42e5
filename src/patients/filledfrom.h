#pragma once

#include "core/records/foreach.h"

// In a struct: members that a reply of the server fills, each with the reply's field.
//     FILLED_FROM(PlanItem, (EyeNMT, eyeNMT), (PicSize, ppicsize))
// declares them, with the types of those fields, fill(const PlanItem&) and its reverse, store(PlanItem&).
#define FILLED_FROM(Reply, ...)                                                 \
    using Source = Reply;                                                       \
    FOR_EACH_GROUP(FILLED_MEMBER, __VA_ARGS__)                                  \
    void fill(const Reply& source) { FOR_EACH_GROUP(FILL_MEMBER, __VA_ARGS__) } \
    void store(Reply& target) const { FOR_EACH_GROUP(STORE_MEMBER, __VA_ARGS__) }
#define FILLED_MEMBER(name, field) decltype(Source::field) name{};
#define FILL_MEMBER(name, field) name = source.field;
#define STORE_MEMBER(name, field) target.field = name;
