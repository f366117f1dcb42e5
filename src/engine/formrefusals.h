#pragma once

#include "core/singleton.h"
#include "net/resp.h"
#include "patients/patientdialogs.h"

// Tells the operator that the server has refused a patient's form. By then a logout or a restart of the
// tablet may have closed the form.
class FormRefusals : public VQSingleton<FormRefusals> {
public:
    void Init();
    void noteSent(quint16 index) { m_last = {index, Intent()}; }  // call it in the press that sends the form

private:
    void OnRefused(const Resp& reply);

    std::pair<quint16, std::optional<Intent>> m_last;
};
