"""How grounds, shores and rock run over their neighbours: the order of the frames in every sheet of edges.

A cell looks at its eight neighbours: north 1, north-east 2, east 4, south-east 8, south 16, south-west 32, west 64, north-west 128.
A corner counts only where both sides beside it do not: 47 cases are left.
"""
AROUND = ((0, 1, 1), (1, 1, 2), (1, 0, 4), (1, -1, 8), (0, -1, 16), (-1, -1, 32), (-1, 0, 64), (-1, 1, 128))


def _case(mask):
    for corner, a, b in ((2, 1, 4), (8, 4, 16), (32, 16, 64), (128, 64, 1)):
        if mask & a or mask & b:
            mask &= ~corner
    return mask


CASES = sorted({_case(mask) for mask in range(256)})


def case_of(mask):
    """The frame for a set of neighbours that are of the other kind."""
    return CASES.index(_case(mask))
