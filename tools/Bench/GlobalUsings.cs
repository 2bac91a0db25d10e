global using System.Diagnostics;
global using System.Numerics;
global using Pellwicks.Tovrin.Enemies;
global using Pellwicks.Tovrin.NetParty;
global using Pellwicks.Tovrin.Run;
global using Pellwicks.Tovrin.UiScreens;
global using Tarnu.Engine;
