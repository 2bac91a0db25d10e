using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pellwicks.Tovrin.Sculptor;

/// <summary>Writes the data file beside a model: what glTF cannot say about it.</summary>
public static class Companion
{
    private static readonly JsonSerializerOptions Style = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true, DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new JsonStringEnumConverter() },
    };

    public static void Write(Creature creature, Sculpture body, string modelFile)
        => Write(body, "Enemies/Creature", creature.Events,
            creature.Notes with { ContactPose = PoseAtContact(creature, body, modelFile) }, modelFile);

    /// <param name="controller">Its path below assets/Models.</param>
    /// <param name="events">By clip.</param>
    public static void Write(Sculpture body, string? controller, Dictionary<string, ClipEvent[]>? events, object? notes, string modelFile)
    {
        var sockets = body.Ornaments.Where(ornament => ornament.IsSocket)
            .Select(socket => new { socket.Name, Node = socket.Joint, Place = Numbers(body.OffsetOf(socket)) });
        WriteJson(new { Controller = controller, Events = events, Sockets = sockets, Notes = notes }, Path.ChangeExtension(modelFile, ".json"));
    }

    public static void WriteJson(object data, string file)
        => File.WriteAllText(file, JsonSerializer.Serialize(data, Style).ReplaceLineEndings("\n") + "\n");

    /// <summary>Where the claws are as the blow lands, so that its effects need not wait for the pose.</summary>
    private static ContactPose? PoseAtContact(Creature creature, Sculpture body, string modelFile)
    {
        if (creature.Claws is not var (right, left))
            return null;
        var attack = creature.Movements().Single(movement => movement.Name == "Attack");
        var pose = new Pose();
        attack.Shape(pose, Moves.Contact);
        return new("Attack", attack.Seconds * Moves.Contact, Numbers(PlaceOf(right)), Numbers(PlaceOf(left)),
            Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(modelFile)))[..16]);

        Vector3 PlaceOf(string socket)
        {
            var claw = body.Ornaments.Single(ornament => ornament.Name == socket);
            return body.Rig.Carry(claw.Place, claw.Joint, pose);
        }
    }

    public static float[] Numbers(Vector3 v) => [MathF.Round(v.X, 4), MathF.Round(v.Y, 4), MathF.Round(v.Z, 4)];
}

/// <summary>What the game wants to know of a model.</summary>
public sealed record Notes(
    string Surface, string Center, string? AttackOrigin = null, string? Core = null, string? Crown = null, string[]? Peripheral = null,
    string? DeathReplacement = null, ContactPose? ContactPose = null);

/// <param name="Time">Seconds.</param>
/// <param name="Source">Tells whether the model has changed since.</param>
public sealed record ContactPose(string Clip, float Time, float[] Primary, float[] Secondary, string Source);
