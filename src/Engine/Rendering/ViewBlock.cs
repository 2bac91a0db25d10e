using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>What every shader may ask of the view being drawn: the uniform block of View.glsl, with the lights behind it.</summary>
internal sealed unsafe class ViewBlock
{
    /// <summary>Takes a point of the sun's picture, -1 to 1, to the shadow map, 0 to 1.</summary>
    private static readonly Matrix4x4 ToMap = new(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1);

    [StructLayout(LayoutKind.Sequential)]
    private struct Head
    {
        public Matrix4x4 ToPicture;
        public Matrix4x4 ToShadow;
        public Matrix4x4 ToSun;
        public Vector4 Eye; // and game time
        public Vector4 Forward; // and metres a pixel covers, one metre away
        public Vector4 Ambient; // and how many lights there are
        public Vector4 Fog; // and whether there is any
        public Vector4 FogRange; // factor and offset on the distance, strength of shadows, metres of a shadow texel
        public Vector4 Sun; // softness of its shadows, how many lights shine from far away
        public Vector4 Stone; // the light on it, and 1 / the radius at which the floor has grown dark
    }

    private readonly GL gl;
    private readonly uint buffer;
    private readonly byte[] bytes = new byte[sizeof(Head) + LightList.Most * sizeof(LightList.Shine)];

    public ViewBlock(GL gl)
    {
        this.gl = gl;
        buffer = gl.GenBuffer();
    }

    public void Write(RenderView view, SceneLook look, LightList lights, ShadowMap shadows, double time)
    {
        var ambient = look.Ambient.ToLinear() * look.AmbientIntensity;
        var fog = look.FogColor.ToLinear();
        var fogFactor = 1f / MathF.Max(look.FogEnd - look.FogStart, 0.01f);
        ref var head = ref MemoryMarshal.AsRef<Head>(bytes.AsSpan());
        head = new()
        {
            ToPicture = view.ToPicture,
            ToShadow = lights.Sun == null ? Matrix4x4.Identity : shadows.ToShown * ToMap,
            ToSun = shadows.View.ToPicture,
            Eye = new(view.Position, (float)(time % 3600)), // small enough to keep its fractions
            Forward = new(view.Forward, view.PixelSize),
            Ambient = new(ambient.R, ambient.G, ambient.B, lights.Shines.Length),
            Fog = new(fog.R, fog.G, fog.B, look.HasFog ? 1f : 0f),
            FogRange = new(fogFactor, -look.FogStart * fogFactor, view.IsStage ? 0f : lights.Sun?.ShadowStrength ?? 0f, shadows.TexelSize),
            Sun = new(lights.Sun?.Shadows == ShadowKind.Soft ? 1f : 0f, lights.DistantCount, 0f, 0f),
            Stone = view.IsStage ? new(1f, 1f, 1f, 0f) : new(look.StoneLight.R, look.StoneLight.G, look.StoneLight.B, 1f / look.StoneLightRadius),
        };
        lights.Shines.CopyTo(MemoryMarshal.Cast<byte, LightList.Shine>(bytes.AsSpan(sizeof(Head))));
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
        gl.BufferData<byte>(BufferTargetARB.UniformBuffer, bytes, BufferUsageARB.StreamDraw);
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, ShaderLibrary.ViewBlock, buffer);
    }
}
