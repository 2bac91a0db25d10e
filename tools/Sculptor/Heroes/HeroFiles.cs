/*
 * Exports each hero as a body model with its clips, separate models for its equipment, and two
 * review models of Zidu. The clips are built once per hero and handed both to the model and to the
 * controller, so the two describe the same list. The private Write sculpts once and derives the
 * companion files from that one body.
 */
namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Writes everything that the game reads of its heroes.</summary>
public static class HeroFiles
{
    /// <param name="models">The folder assets/Models.</param>
    public static void Write(string models)
    {
        foreach (var hero in (Hero[])[new Ridu(), new Zidu(), new Nox()])
        {
            var name = hero.Role.DisplayName;
            var clips = new HeroMoves(hero).All();
            Write(models, $"Characters/{name}", hero, clips, HeroController.Of(hero.Role.Id, clips));
            foreach (var piece in hero.Equipment)
            {
                var file = FileOf(models, $"Characters/Equipment/{name}/{piece.Name}.glb");
                GltfWriter.Write(piece, [], file);
                // A piece has no clips, hence neither controller nor events; its companion is
                // written only when it carries ornaments.
                if (piece.Ornaments.Count > 0)
                    Companion.Write(piece, controller: null, events: null, notes: null, file);
            }
        }

        foreach (var review in (ZiduReview[])[new(hasShield: false), new(hasShield: true)])
            Write(models, review.Path, review, review.Clips(), review.Controller);
        Companion.WriteJson(Zidu.ArmCovers, FileOf(models, "Characters/ProductionMaterials/Zidu_Equipment.json"));
    }

    private static void Write(string models, string path, Hero hero, List<Movement> clips, AnimationController controller)
    {
        var (body, file) = (hero.Sculpt(), FileOf(models, path + ".glb"));
        GltfWriter.Write(body, clips, file);
        Companion.WriteJson(controller, FileOf(models, path + "Controller.json"));
        // Clips without events are left out. ToDictionary throws on a repeated key, so clips with
        // events need distinct names.
        Companion.Write(body, path + "Controller",
            clips.Where(clip => clip.Events.Length > 0).ToDictionary(clip => clip.Name, clip => clip.Events), hero.Describe(body), file);
        Console.WriteLine($"{path}: {body.Skins.Sum(skin => skin.Triangles.Count / 3)} triangles, {clips.Count} clips, {new FileInfo(file).Length / 1024} KB");
    }

    /// <summary>
    /// Creates the missing folders on the way, so callers can write to the path at once.
    /// </summary>
    private static string FileOf(string models, string path)
    {
        var file = Path.Combine(models, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }
}
