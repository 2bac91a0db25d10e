global using System.Numerics;
global using Pellwicks.Tovrin.HeroVisuals;
global using Pellwicks.Tovrin.Run;
global using Pellwicks.Tovrin.World;
global using Tarnu.Engine;
