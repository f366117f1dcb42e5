#pragma once

#include "core/singleton.h"
#include "net/resp.h"
#include "patients/patientdialogs.h"

// Tells that the server has refused a patient's form. By then the form may be gone, with its operator or a
// restart of the tablet.
class FormRefusals : public VQSingleton<FormRefusals> {
public:
    void Init();
    void noteSent(quint16 index) { m_last = {index, Intent()}; }  // by the press that is being heard

private:
    void OnRefused(const Resp& reply);

    std::pair<quint16, std::optional<Intent>> m_last;
};
