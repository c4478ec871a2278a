#include "core/selected_client.h"

namespace core {

SelectedClient& selectedClient() {
    static SelectedClient selected;
    return selected;
}

}  // namespace core
