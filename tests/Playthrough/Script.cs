// What a player does over several frames. It yields null to let one frame pass, or another script to run that to its end.
global using Script = System.Collections.IEnumerable;
