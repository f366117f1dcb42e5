#pragma once

#include "net/innernetbridge.h"

// A message reaches whoever hears it, as if it had come over its link. To answer one request, give its index.
template <class Model>
void arrive(NetProtocols protocol, const Model& model, quint16 index = 0, quint16 code = 0) {
    InnerNetBridge::Instance().Invoke({.type = messageType(protocol),
                                       .Index = index,
                                       .Code = code,
                                       .model = std::make_shared<Model>(model)});
}
