#!/usr/bin/env bash
# Takes the pictures of the tutorial and the README anew (data/help/*.png). The test that follows the
# tutorial leaves one wherever the page has one. With BUILD=folder, the tests that are built there are used.
cd "$(dirname "$0")/.."
. scripts/prepare.sh

if [ -z "${BUILD:-}" ]; then
    install $to_build $to_test pngquant
    build debug shell_test
fi
taken=$(mktemp -d)
trap 'rm -r "$taken"' EXIT
quietly env ZRV_SHOTS="$taken" QT_QPA_PLATFORM=offscreen \
    "${BUILD:-build/debug}/tests/shell_test" --gtest_filter='Tutorial.*'

for report in "$taken"/*.pdf; do
    pdftoppm -png -r 80 -singlefile "$report" "${report%.pdf}"
done
for picture in "$taken"/*.png; do
    pngquant --force --nofs --strip --output "data/help/${picture##*/}" 64 "$picture"
done
