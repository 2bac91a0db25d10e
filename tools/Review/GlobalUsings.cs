global using System.Diagnostics.CodeAnalysis;
global using System.Numerics;
global using Pellwicks.Tovrin.HeroVisuals;
global using Pellwicks.Tovrin.UiScreens;
global using Tarnu.Engine;
