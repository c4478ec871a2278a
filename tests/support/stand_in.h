#pragma once

#include "classes/a_form.h"

// Stands in for a screen of another folder, and answers at once.
struct Answering : classes::a_form {
    explicit Answering(QVariant given) : a_form("Answering", {}), given(given) { release(); }
    QVariant answer() const override { return given; }
    const QVariant given;
};
