using System.Runtime.InteropServices;

namespace Tarnu.Engine;

/// <summary>Everything the shaders know of one material slot of one renderer, in the order in which Record.glsl reads it.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct DrawRecord
{
    public Vector4 WorldX; // x in the world is the dot product with (x, y, z, 1) in the object
    public Vector4 WorldY;
    public Vector4 WorldZ;
    public MaterialValues Values;
    public ulong Lights; // a bit for each that shines on the body
    public int Seed; // differs from object to object, for patterns that should not repeat
    public int Body; // 1 for a body on which shadows fall, and twice the number of its first bone
}
