using Silk.NET.OpenGL;

namespace Tarnu.Engine;

/// <summary>
/// Lets the graphics card read its clock before and after the scene. Its answers come some frames late, and nobody waits for them:
/// that would stop the card.
/// </summary>
internal sealed class SceneTimer
{
    private const int MostOpen = 8;

    private readonly GL gl;
    private readonly uint[] starts = new uint[MostOpen], ends = new uint[MostOpen];
    private readonly bool hasClock;
    private int asked, answered;
    private bool isRunning;

    public SceneTimer(GL gl)
    {
        this.gl = gl;
        gl.GetQuery(GLEnum.Timestamp, GLEnum.QueryCounterBits, out int bits);
        hasClock = bits > 0; // a driver may know the question and have no answer
        gl.GenQueries(starts);
        gl.GenQueries(ends);
    }

    public void Begin()
    {
        isRunning = hasClock && asked - answered < MostOpen;
        if (isRunning)
            gl.QueryCounter(starts[asked % MostOpen], QueryCounterTarget.Timestamp);
    }

    public void End()
    {
        if (isRunning)
            gl.QueryCounter(ends[asked++ % MostOpen], QueryCounterTarget.Timestamp);
        isRunning = false;
    }

    /// <summary>The next answer in milliseconds, or 0 when there is none yet.</summary>
    public double Read()
    {
        if (asked == answered)
            return 0;
        gl.GetQueryObject(ends[answered % MostOpen], QueryObjectParameterName.ResultAvailable, out int isThere);
        if (isThere == 0)
            return 0;
        gl.GetQueryObject(starts[answered % MostOpen], QueryObjectParameterName.Result, out ulong start);
        gl.GetQueryObject(ends[answered % MostOpen], QueryObjectParameterName.Result, out ulong end);
        answered++;
        return end > start ? (end - start) / 1e6 : 0; // the clock has begun anew
    }
}
