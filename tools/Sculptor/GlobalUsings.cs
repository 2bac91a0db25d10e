global using Pellwicks.Tovrin.World;
global using Pellwicks.Tovrin.Run;
global using System.Numerics;
global using Tarnu.Engine;
