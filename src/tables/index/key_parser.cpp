// Reads the text of a key or a filter. Whatever is not known makes the whole text unknown: a key
// that is nearly right would ruin an index that others use.
#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <optional>

#include "tables/index/key_node.h"

namespace tables {

namespace {

using Kind = KeyNode::Kind;
using Sign = KeyNode::Sign;
using Parsed = std::unique_ptr<KeyNode>;

constexpr int LongestText = 4096;
constexpr int DeepestNesting = 40;

// Not std::toupper(): with a Turkish locale, it makes another letter of an i.
char capital(char letter) {
    return letter >= 'a' && letter <= 'z' ? char(letter - 'a' + 'A') : letter;
}

class Parser {
   public:
    Parser(std::string_view text, const Layout& layout) : rest_(text), layout_(layout) {}

    Parsed whole() {
        Parsed node = either();
        skipBlanks();
        return rest_.empty() ? std::move(node) : nullptr;
    }

   private:
    // By rising rank: .OR., .AND., .NOT., comparisons, sums, single values.
    Parsed either() { return chain(".OR.", Kind::Or, &Parser::all); }
    Parsed all() { return chain(".AND.", Kind::And, &Parser::negation); }

    Parsed chain(std::string_view word, Kind kind, Parsed (Parser::*part)()) {
        Parsed node = (this->*part)();
        while (node && take(word)) {
            Parsed right = (this->*part)();
            if (!right || !isLogical(*node) || !isLogical(*right)) return nullptr;
            node = combine(kind, KeyType::Logical, std::move(node), std::move(right));
        }
        return node;
    }

    Parsed negation() {
        const Nesting nesting(*this);
        if (nesting.isTooDeep()) return nullptr;
        if (!take(".NOT.") && !(peek() == '!' && !startsWith("!=") && take("!")))
            return comparison();
        Parsed node = negation();
        if (!node || !isLogical(*node)) return nullptr;
        return combine(Kind::Not, KeyType::Logical, std::move(node));
    }

    Parsed comparison() {
        Parsed left = sum();
        if (!left) return nullptr;
        if (take("$")) {
            Parsed right = sum();
            if (!right || left->type != KeyType::Text || right->type != KeyType::Text)
                return nullptr;
            return combine(Kind::Contains, KeyType::Logical, std::move(left), std::move(right));
        }
        const std::optional<Sign> sign = takeSign();
        if (!sign) return left;
        Parsed right = sum();
        if (!right || !areComparable(left->type, right->type)) return nullptr;
        Parsed node = combine(Kind::Compare, KeyType::Logical, std::move(left), std::move(right));
        node->sign = *sign;
        return node;
    }

    std::optional<Sign> takeSign() {
        static constexpr std::pair<std::string_view, Sign> Signs[] = {
            {"==", Sign::Same},           {"<>", Sign::Differs},
            {"!=", Sign::Differs},        {"<=", Sign::LessOrEqual},
            {">=", Sign::GreaterOrEqual}, {"=", Sign::Equal},
            {"#", Sign::Differs},         {"<", Sign::Less},
            {">", Sign::Greater}};
        for (const auto& [text, sign] : Signs)
            if (take(text)) return sign;
        return std::nullopt;
    }

    Parsed sum() {
        Parsed node = single();
        while (node) {
            const bool plus = take("+");
            if (!plus && !take("-")) break;
            Parsed right = single();
            if (!right) return nullptr;
            node = added(plus, std::move(node), std::move(right));
        }
        return node;
    }

    Parsed added(bool plus, Parsed left, Parsed right) {
        const KeyType a = left->type, b = right->type;
        if (a == KeyType::Text && b == KeyType::Text) {
            const int width = left->width + right->width;
            const int room = std::max(left->room, left->width + right->room);
            if (room > LongestText) return nullptr;
            Parsed node = combine(plus ? Kind::Join : Kind::JoinTrimmed, KeyType::Text,
                                  std::move(left), std::move(right));
            node->width = width;
            node->room = room;
            return node;
        }
        const Kind kind = plus ? Kind::Add : Kind::Subtract;
        if (a == KeyType::Number && b == KeyType::Number)
            return combine(kind, KeyType::Number, std::move(left), std::move(right));
        if (a == KeyType::Date && b == KeyType::Number)
            return combine(kind, KeyType::Date, std::move(left), std::move(right));
        if (a == KeyType::Date && b == KeyType::Date && !plus)
            return combine(kind, KeyType::Number, std::move(left), std::move(right));
        return nullptr;
    }

    Parsed single() {
        const char first = peek();
        if (first == '(') {
            const Nesting nesting(*this);
            take("(");
            Parsed node = nesting.isTooDeep() ? nullptr : either();
            return node && take(")") ? std::move(node) : nullptr;
        }
        if (first == '\'' || first == '"' || first == '[')
            return quoted(first == '[' ? ']' : first);
        if (take(".T.") || take(".Y.")) return truth(true);
        if (take(".F.") || take(".N.")) return truth(false);
        if (std::isdigit(std::uint8_t(first)) || first == '.' || first == '-') return number();
        return named();
    }

    Parsed quoted(char end) {
        rest_.remove_prefix(1);
        const std::size_t length = rest_.find(end);
        if (length == rest_.npos) return nullptr;
        Parsed node = make(Kind::Text, KeyType::Text);
        node->text = rest_.substr(0, length);
        node->width = node->room = int(length);
        rest_.remove_prefix(length + 1);
        return node;
    }

    Parsed truth(bool value) {
        Parsed node = make(Kind::Truth, KeyType::Logical);
        node->truth = value;
        return node;
    }

    Parsed number() {
        std::size_t length = rest_[0] == '-';
        while (length < rest_.size() && (std::isdigit(std::uint8_t(rest_[length])) ||
                                         (rest_[length] == '.' && length + 1 < rest_.size() &&
                                          std::isdigit(std::uint8_t(rest_[length + 1])))))
            ++length;
        Parsed node = make(Kind::Number, KeyType::Number);
        const char* end = rest_.data() + length;
        const auto [stop, error] = std::from_chars(rest_.data(), end, node->number);
        if (error != std::errc() || stop != end) return nullptr;
        rest_.remove_prefix(length);
        return node;
    }

    Parsed named() {
        std::size_t length = 0;
        while (length < rest_.size() &&
               (std::isalnum(std::uint8_t(rest_[length])) || rest_[length] == '_'))
            ++length;
        if (length == 0) return nullptr;
        std::string name(rest_.substr(0, length));
        rest_.remove_prefix(length);
        for (char& letter : name)
            letter = capital(letter);
        if (!take("(")) return field(name);

        std::vector<Parsed> arguments;
        if (!take(")")) {
            do {
                const Nesting nesting(*this);
                if (nesting.isTooDeep()) return nullptr;
                arguments.push_back(either());
                if (!arguments.back()) return nullptr;
            } while (take(","));
            if (!take(")")) return nullptr;
        }
        return function(name, std::move(arguments));
    }

    Parsed field(std::string_view name) {
        const Field* field = layout_.find(QByteArrayView(name.data(), qsizetype(name.size())));
        if (!field) return nullptr;
        Parsed node = make(Kind::Field, KeyType::Text);
        node->field = field;
        switch (field->type) {
            case 'C':
                node->width = node->room = field->width;
                break;
            case 'N':
            case 'F':
            case 'I':
            case 'B':
            case 'Y':
                node->type = KeyType::Number;
                break;
            case 'D':
                node->type = KeyType::Date;
                break;
            case 'T':
                node->type = KeyType::Time;
                break;
            case 'L':
                node->type = KeyType::Logical;
                break;
            default:
                return nullptr;
        }
        return node;
    }

    Parsed function(std::string_view name, std::vector<Parsed> arguments) {
        const std::size_t count = arguments.size();
        if (name == "DELETED") return count == 0 ? make(Kind::Deleted, KeyType::Logical) : nullptr;
        if (count == 0) return nullptr;
        Parsed& first = arguments[0];

        if (name == "EMPTY")
            return count == 1 ? combine(Kind::Empty, KeyType::Logical, std::move(first)) : nullptr;
        if (name == "STR") {
            if (first->type != KeyType::Number || count > 3) return nullptr;
            const int width = count > 1 ? constant(*arguments[1]) : 10;
            const int decimals = count > 2 ? constant(*arguments[2]) : 0;
            if (width < 1 || width > 30 || decimals < 0 || decimals > 17) return nullptr;
            Parsed node = shaped(Kind::Str, width, std::move(first));
            node->decimals = decimals;
            return node;
        }
        if (name == "DTOS" || name == "DTOC") {
            if (first->type != KeyType::Date && first->type != KeyType::Time) return nullptr;
            // DTOC alone depends on the user's way of writing dates.
            const bool sortable =
                name == "DTOS" ? count == 1 : count == 2 && constant(*arguments[1]) == 1;
            return sortable ? shaped(Kind::DateText, 8, std::move(first)) : nullptr;
        }

        if (first->type != KeyType::Text) return nullptr;
        const int whole = first->width;
        if (name == "LEFT" || name == "RIGHT") {
            const int width = count == 2 ? constant(*arguments[1]) : -1;
            if (width < 0) return nullptr;
            if (name == "LEFT") return part(std::move(first), 0, std::min(width, whole));
            return shaped(Kind::Right, std::min(width, whole), std::move(first));
        }
        if (name == "SUBSTR") {
            if (count < 2 || count > 3) return nullptr;
            const int from = constant(*arguments[1]) - 1;
            if (from < 0 || from > whole) return nullptr;
            const int width = count == 3 ? constant(*arguments[2]) : whole - from;
            return width < 0 ? nullptr
                             : part(std::move(first), from, std::min(width, whole - from));
        }
        if (count != 1) return nullptr;
        if (name == "UPPER" || name == "LOWER") {
            Parsed node =
                shaped(name == "UPPER" ? Kind::Upper : Kind::Lower, whole, std::move(first));
            node->codePage = &layout_.codePage();
            return node;
        }
        if (name == "ALLTRIM" || name == "LTRIM" || name == "RTRIM" || name == "TRIM") {
            Parsed node = shaped(Kind::Trim, whole, std::move(first));
            node->left = name == "ALLTRIM" || name == "LTRIM";
            node->right = name != "LTRIM";
            return node;
        }
        return nullptr;
    }

    Parsed part(Parsed text, int from, int width) {
        if (text->kind == Kind::Field) {  // a shorter field
            text->from += from;
            text->width = text->room = width;
            return text;
        }
        Parsed node = shaped(Kind::Part, width, std::move(text));
        node->from = from;
        return node;
    }

    // A whole number that stands in the text itself; -1 for anything else.
    static int constant(const KeyNode& node) {
        const bool usable = node.kind == Kind::Number && node.number >= 0 && node.number <= 9999 &&
                            node.number == std::floor(node.number);
        return usable ? int(node.number) : -1;
    }

    static bool isLogical(const KeyNode& node) { return node.type == KeyType::Logical; }
    static bool areComparable(KeyType a, KeyType b) {
        const auto isDate = [](KeyType type) {
            return type == KeyType::Date || type == KeyType::Time;
        };
        return a == b || (isDate(a) && isDate(b));
    }

    static Parsed make(Kind kind, KeyType type) {
        auto node = std::make_unique<KeyNode>();
        node->kind = kind;
        node->type = type;
        return node;
    }
    static Parsed combine(Kind kind, KeyType type, Parsed first, Parsed second = nullptr) {
        Parsed node = make(kind, type);
        node->arguments.push_back(std::move(first));
        if (second) node->arguments.push_back(std::move(second));
        return node;
    }
    static Parsed shaped(Kind kind, int width, Parsed argument) {
        const int room = std::max(width, argument->room);
        Parsed node = combine(kind, KeyType::Text, std::move(argument));
        node->width = width;
        node->room = room;
        return node;
    }

    void skipBlanks() {
        while (!rest_.empty() && rest_[0] == ' ')
            rest_.remove_prefix(1);
    }
    char peek() {
        skipBlanks();
        return rest_.empty() ? '\0' : rest_[0];
    }
    bool startsWith(std::string_view word) const {
        return rest_.size() >= word.size() &&
               std::equal(word.begin(), word.end(), rest_.begin(),
                          [](char wanted, char found) { return wanted == capital(found); });
    }
    bool take(std::string_view word) {
        skipBlanks();
        if (!startsWith(word)) return false;
        rest_.remove_prefix(word.size());
        return true;
    }

    class Nesting {
       public:
        explicit Nesting(Parser& parser) : parser_(parser) { ++parser_.depth_; }
        ~Nesting() { --parser_.depth_; }
        bool isTooDeep() const { return parser_.depth_ > DeepestNesting; }

       private:
        Parser& parser_;
    };

    std::string_view rest_;
    const Layout& layout_;
    int depth_ = 0;
};

}  // namespace

std::unique_ptr<KeyNode> KeyNode::parse(std::string_view text, const Layout& layout) {
    return Parser(text, layout).whole();
}

}  // namespace tables
