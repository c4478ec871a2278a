# Prints the record numbers of a tag in the order in which Perl's XBase::Index meets them:
# walk.pl INDEX.CDX TAG TYPE, where the type is C for texts and N for numbers and dates.
use strict;
use warnings;
use XBase::Index;

my ($file, $tag, $type) = @ARGV;
my $index = XBase::Index->new($file, tag => $tag, type => $type) or die XBase::Index->errstr;
$index->prepare_select;
while (my ($key, $number) = $index->fetch) {
    print "$number\n";
}
