namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>A wall of cloth or metal around the body, such as a hood, a collar or the skirt of a coat.</summary>
/// <param name="From">Degrees: 0 is ahead, 90 on the right.</param>
/// <param name="Rows">Level rings, from the top down.</param>
public sealed record Drape(float From, float To, int Columns, params Slice[] Rows)
{
    /// <summary>Metres by which every second corner of the hem hangs lower.</summary>
    public float Points { get; init; }

    public float Thickness { get; init; } = 0.025f;

    public Mesh Whole => Build([.. Enumerable.Range(0, Rows.Length).Select(row => (float)row)], 0f, Thickness);

    /// <summary>A second colour on the inside.</summary>
    public Mesh Lining => Build([.. Enumerable.Range(0, Rows.Length).Select(row => (float)row)], -Thickness, 0.008f);

    /// <summary>A braid along the lower edge.</summary>
    /// <param name="share">Of the way up to the row before.</param>
    public Mesh Hem(float share) => Band(Rows.Length - 1 - share, Rows.Length - 0.99f);

    /// <summary>A braid between two heights, which are counted in rows.</summary>
    public Mesh Band(float from, float to) => Build([from, to], 0.008f, Thickness + 0.02f);

    /// <summary>A braid down the edge at which the drape begins.</summary>
    public Mesh Edge(float share)
        => Build([.. Enumerable.Range(0, Rows.Length).Select(row => (float)row)], 0.01f, Thickness + 0.024f, [-0.02f, share]);

    private Mesh Build(float[] rows, float lift, float thickness, float[]? columns = null)
    {
        columns ??= [.. Enumerable.Range(0, Columns + 1).Select(column => (float)column)];
        var corners = new List<Vector3>();
        int lastRow = rows.Length - 1, lastColumn = columns.Length - 1;
        for (var row = 0; row < lastRow; row++)
        {
            for (var column = 0; column < lastColumn; column++)
            {
                Quad(Outer(row, column), Outer(row + 1, column), Outer(row + 1, column + 1), Outer(row, column + 1));
                Quad(Inner(row, column), Inner(row, column + 1), Inner(row + 1, column + 1), Inner(row + 1, column));
            }

            Quad(Outer(row, 0), Inner(row, 0), Inner(row + 1, 0), Outer(row + 1, 0));
            Quad(Outer(row, lastColumn), Outer(row + 1, lastColumn), Inner(row + 1, lastColumn), Inner(row, lastColumn));
        }

        for (var column = 0; column < lastColumn; column++)
        {
            Quad(Outer(0, column), Outer(0, column + 1), Inner(0, column + 1), Inner(0, column));
            Quad(Outer(lastRow, column), Inner(lastRow, column), Inner(lastRow, column + 1), Outer(lastRow, column + 1));
        }

        return new("Drape", corners.ToArray(), [.. Enumerable.Range(0, corners.Count)]);

        Vector3 Outer(int row, int column) => At(rows[row], columns[column], lift);
        Vector3 Inner(int row, int column) => At(rows[row], columns[column], lift - thickness);
        void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => corners.AddRange([a, b, c, a, c, d]);
    }

    private Vector3 At(float row, float column, float lift)
    {
        int above = Math.Clamp((int)row, 0, Rows.Length - 2), before = Math.Clamp((int)column, 0, Columns - 1);
        return Vector3.Lerp(Across(above), Across(above + 1), row - above);

        Vector3 Across(int ring) => Vector3.Lerp(Corner(ring, before), Corner(ring, before + 1), column - before);

        Vector3 Corner(int ring, int corner)
        {
            var (sin, cos) = MathF.SinCos(float.Lerp(From, To, (float)corner / Columns) * Maths.DegreesToRadians);
            var drop = ring == Rows.Length - 1 && corner % 2 == 1 ? Points : 0f;
            return Rows[ring].At + new Vector3(sin * (Rows[ring].Width + lift), -drop, cos * (Rows[ring].Depth + lift));
        }
    }
}
