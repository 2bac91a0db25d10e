global using Pellwicks.Tovrin.Run;
global using System.Diagnostics;
global using System.Numerics;
global using Tarnu.Engine;
