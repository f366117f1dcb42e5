#pragma once

// What a server request is, by its protocol.

bool needsLogin(int protocol);      // all but login, registration and password recovery
bool changesNothing(int protocol);  // it only asks
bool startsRun(int protocol);       // of an examination or a training; the operator waits for it
bool changesPlan(int protocol);     // by the operator, and not through a result
bool changesPatient(int protocol);  // the patient's plan or record

// A change that is to be made even when nobody waits for the answer any more.
inline bool isLastingChange(int protocol) { return !changesNothing(protocol) && !startsRun(protocol); }
