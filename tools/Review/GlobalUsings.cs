global using System.Numerics;
global using Pellwicks.Tovrin.Diagnostics;
global using Pellwicks.Tovrin.HeroVisuals;
global using Tarnu.Engine;
