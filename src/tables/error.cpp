#include "tables/error.h"

namespace tables {

namespace {
BusyQuestion busyQuestion = nullptr;
int withoutQuestions = 0;
}  // namespace

TableError::TableError(Trouble trouble, QString file, QString detail,
                       const std::source_location& thrownAt)
    : std::runtime_error((file.isEmpty() ? detail : file + ": " + detail).toStdString()),
      trouble(trouble),
      file(std::move(file)),
      detail(std::move(detail)),
      thrownAt(thrownAt) {}

void setBusyQuestion(BusyQuestion question) { busyQuestion = question; }

bool detail::askBusy(const TableError& error) {
    return busyQuestion && withoutQuestions == 0 && busyQuestion(error);
}

NoQuestions::NoQuestions() { ++withoutQuestions; }
NoQuestions::~NoQuestions() { --withoutQuestions; }

}  // namespace tables
