#include "Tint.frag"
