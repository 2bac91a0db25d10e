/*
 * Writes the game's models into the folder named by the first argument, or into assets/Models. The
 * rooms come first, then the creatures one by one, and the heroes last. Each creature is sculpted
 * once, and its model, its companion and the printed totals share that body.
 */
using Pellwicks.Tovrin.Sculptor;
using Pellwicks.Tovrin.Sculptor.Bodies;
using Pellwicks.Tovrin.Sculptor.Heroes;
using Pellwicks.Tovrin.Sculptor.Rooms;

// Makes the models of the game: dotnet run --project tools/Sculptor -- assets/Models
Creature[] creatures =
[
    new RiftlingChaser(), new RiftlingRuneCaster(), new MoonwellCorruptor(), new VaultCustodian(), new TrialChampion(),
    new SwarmHeart(), new RiftWarden(),
];

var models = args.Length > 0 ? args[0] : "assets/Models";
RoomWriter.WriteAll(Path.Combine(models, "Environment", "Rooms"));
var folder = Path.Combine(models, "Enemies");
Directory.CreateDirectory(folder);
foreach (var creature in creatures)
{
    var body = creature.Sculpt();
    var file = Path.Combine(folder, creature.Name + ".glb");
    GltfWriter.Write(body, creature.Movements(), file);
    Companion.Write(creature, body, file);
    // Only creatures whose notes name a replacement get a second file, without movements.
    if (creature.Notes.DeathReplacement is { } pieces)
        GltfWriter.Write(body.InPieces(), [], Path.Combine(folder, Path.GetFileName(pieces) + ".glb"));
    Console.WriteLine($"{creature.Name}: {body.Skins.Sum(skin => skin.Triangles.Count / 3)} triangles, "
        + $"{body.Skins.Sum(skin => skin.Places.Count)} vertices, {new FileInfo(file).Length / 1024} KB");
}

HeroFiles.Write(models);
