// Letters that an input method composes, of dead keys say. It gives them only to a control that takes them.
#pragma once

#include <gtest/gtest.h>

#include <QApplication>
#include <QInputMethodEvent>
#include <QWidget>

inline void typeComposed(QWidget& control, const QString& letters) {
    QInputMethodQueryEvent query(Qt::ImEnabled);
    QApplication::sendEvent(&control, &query);
    EXPECT_TRUE(query.value(Qt::ImEnabled).toBool());
    QInputMethodEvent composed;
    composed.setCommitString(letters);
    QApplication::sendEvent(&control, &composed);
}
