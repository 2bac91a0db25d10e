global using System.Numerics;
global using Tarnu.Engine;
