# make_table.pl FILE "NAME TYPE WIDTH DECIMALS,..." ROW...: a table as another program writes it. The
# cells of a row are divided by bars.
use strict;
use XBase;

my ($file, $fields, @rows) = @ARGV;
my @fields = map { [split] } split /,/, $fields;
my $table = XBase->create(
    name           => $file,
    field_names    => [map { $_->[0] } @fields],
    field_types    => [map { $_->[1] } @fields],
    field_lengths  => [map { $_->[2] } @fields],
    field_decimals => [map { $_->[3] // 0 } @fields]) or die XBase->errstr;
$table->set_record($_, split /\|/, $rows[$_]) for 0 .. $#rows;
$table->close;
