global using System.Numerics;
global using Tarnu.Engine;
global using Xunit;
