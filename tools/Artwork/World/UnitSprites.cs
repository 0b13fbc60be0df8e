/*
 * Fills the atlas with the pictures of people, soldiers, animals, undead, fishing boats and
 * crawlers. AddTo loads the grids once and passes them to the methods for each group; slimes and
 * cockroaches need none, since Creatures computes their shapes. A picture is composed on a Canvas,
 * mostly by a Person who is then given things at pixel offsets, and is stored under a name made of
 * look, action, view and frame. AddWalk and AddAttack are shared by several groups, while Falling,
 * Stances and Work add the other actions.
 */
namespace Artwork.World;

/// <summary>
/// Draws all units. A look is the beginning of a name, such as "human/3" or "pig-brown"; action, side and frame follow:
/// "human/3/walk-side/1". People are drawn from three sides, animals only from the side. The colours 2 and 3 are replaced by the colour of
/// the settlement.
/// </summary>
public static class UnitSprites
{
    /// <summary>Each look of an animal, whose grids it has, and how they are recoloured.</summary>
    public static readonly (string Name, string Grid, string Recolour)[] Beasts =
    [
        ("chicken", "chicken", ""), ("chicken-brown", "chicken", "WdUc"), ("chicken-dark", "chicken", "WSUR"),
        ("pig", "pig", "jQiP"), ("pig-brown", "pig", "QcPbWxjQiP"), ("sheep", "sheep", ""), ("sheep-black", "sheep", "WSURRj"),
        ("wolf", "wolf", ""), ("wolf-white", "wolf", "TvUWSV"),
        ("bear", "bear", ""), ("bear-black", "bear", "cSbRxT"), ("bear-white", "bear", "cWbVxU"),
    ];

    public static void AddTo(Atlas atlas)
    {
        // Both files end up in one dictionary, so a grid is found by its name alone, whichever
        // file it comes from.
        var grids = Grid.Load("animals.txt", "folk.txt");
        AddPeople(atlas, grids);
        AddWarriors(atlas, grids);
        AddBeasts(atlas, grids);
        AddUndead(atlas, grids);
        AddFishers(atlas, grids);
        AddCrawlers(atlas);
        foreach (var (i, bones) in new[] { "bones", "bones1" }.Index()) atlas.AddStanding($"bones/{i}", grids[bones].Draw());
    }

    /// <summary>
    /// The place in the list becomes the number in the name, from human/0 to human/11. Inserting or
    /// moving a look therefore renames those after it.
    /// </summary>
    static void AddPeople(Atlas atlas, Dictionary<string, Grid> grids)
    {
        const string tan = "jiic", brown = "jcib", dark = "bacaaK", blond = "bxczac", red = "bXcLaD", grey = "bTcUaS";
        Person[] looks =
        [
            new(grids, "short", "tunic"), new(grids, "long", "dress", red), new(grids, "beard", "tunic", dark),
            new(grids, "long", "dress", blond), new(grids, "hat", "tunic"), new(grids, "short", "tunic", dark, brown),
            new(grids, "long", "dress", dark, tan), new(grids, "beard", "tunic", grey), new(grids, "short", "tunic", blond),
            new(grids, "long", "dress", dark, brown), new(grids, "short", "tunic", red), new(grids, "hat", "dress", blond, tan),
        ];
        for (int i = 0; i < looks.Length; i++)
        {
            // The lambdas below capture this variable, which is a new one in each round.
            var person = looks[i];
            // No dying person is passed here, because the next line adds the fall itself, from the
            // pictures of DrawFalling. The walk with a sack gets no fall either.
            AddWalk(atlas, $"human/{i}", person.Draw);
            Falling.AddPerson(atlas, $"human/{i}", person.DrawFalling(), person.Draw("down", 0));
            AddWalk(atlas, $"human/{i}/carry", (view, frame) =>
                person.With(person.Draw(view, frame), "sack", view == "side" ? -2 : view == "up" ? 2 : 6, view == "up" ? 7 : 5));
            // Without names at the end, Work adds all its actions.
            Work.AddTo(atlas, $"human/{i}", person);
            // People without a weapon defend themselves with a hammer
            AddAttack(atlas, $"human/{i}", person, "hammer", (picture, _) => picture);
        }
    }

    // The equipment shows the level: leather, iron, gold
    static void AddWarriors(Atlas atlas, Dictionary<string, Grid> grids)
    {
        // The index is the level in the name. The empty text at level 1 replaces no colours, so
        // iron is what the grids themselves show.
        string[] metals = ["UxTdScWy", "", "UCTYSFWW"];
        for (int level = 0; level < metals.Length; level++)
        {
            // Only the heavy warrior uses plate. It differs from metal at level 0 alone; at level
            // 1 both are empty, and his second recolouring is then just "jTiS".
            string metal = metals[level], plate = level == 0 ? "UTTSSRWU" : metal;
            Person warrior = new(grids, "helmet", "tunic", metal),
                archer = new(grids, "hood", "tunic", metal),
                heavy = new(grids, "helm", "surcoat", plate, "jTiS" + plate, "cSbR");
            // The last argument is the warrior without sword and shield, so he starts his fall
            // armed and lies dead without them.
            AddWalk(atlas, $"human-warrior/{level}", (view, frame) =>
            {
                // Seen from behind, left and right change places: the sword moves from x = 8 to
                // -1, and the shield below from -1 to 6.
                var armed = warrior.With(warrior.Draw(view, frame), "sword-up", view == "up" ? -1 : 8, 2);
                return view == "side" ? warrior.With(armed, "shield-side", 3, 7) : warrior.With(armed, "shield", view == "up" ? 6 : -1, 7);
            }, warrior);
            AddWalk(atlas, $"human-archer/{level}", (view, frame) =>
            {
                // The quiver is left out from the front, where the body hides it. The bow comes
                // last and is mirrored in all views but the one from behind.
                var armed = archer.Draw(view, frame);
                if (view != "down") armed = archer.With(armed, "quiver", view == "up" ? 3 : 0, 6);
                return archer.With(armed, "bow-rest", view == "up" ? -2 : 7, 5, flipped: view != "up");
            }, archer);
            AddWalk(atlas, $"human-heavy-warrior/{level}", (view, frame) =>
            {
                // There are only two grids for the pauldrons, so the view from behind shares the
                // one from the front.
                var armed = heavy.With(heavy.Draw(view, frame), "mace-rest", view == "up" ? -2 : 8, 5);
                return heavy.With(armed, view == "side" ? "pauldrons-side" : "pauldrons-down", view == "side" ? 2 : -1, 6);
            }, heavy);
            // Soldiers get three of the actions in Work. The names have to match its keys exactly,
            // since an unknown one adds nothing and raises no error.
            foreach (var (name, soldier) in new[] { ("warrior", warrior), ("archer", archer), ("heavy-warrior", heavy) })
                Work.AddTo(atlas, $"human-{name}/{level}", soldier, "eat", "pick", "reap");
            AddAttack(atlas, $"human-warrior/{level}", warrior, "sword", (picture, _) => picture);
            // Strike gets only the weapon, so the pauldrons are laid on afterwards, at the same
            // offsets as in the walk. A change to one place belongs in the other, too, or they
            // jump when he attacks.
            AddAttack(atlas, $"human-heavy-warrior/{level}", heavy, "mace", (picture, view) =>
                heavy.With(picture, view == "side" ? "pauldrons-side" : "pauldrons-down", view == "side" ? 2 : -1, 6));
            AddShots(atlas, $"human-archer/{level}", archer);
        }
    }

    // Adds the pictures of an attack to the side, and to the north and south
    static void AddAttack(Atlas atlas, string name, Person person, string weapon, Func<Canvas, string, Canvas> dress)
    {
        // The side view is stored as "attack", without a view in its name, the other two as
        // "attack-up" and "attack-down". The callback dress runs after the strike and learns the
        // view, so that it can choose a fitting grid.
        for (int frame = 0; frame < 3; frame++)
        {
            atlas.AddStep($"{name}/attack/{frame}", dress(person.Strike(weapon, frame), "side"), Person.Middle);
            foreach (string view in new[] { "up", "down" })
                atlas.AddStep($"{name}/attack-{view}/{frame}", dress(person.Strike(weapon, frame, view), view), Person.Middle, Person.Foot);
        }
    }

    /// <summary>
    /// The three frames are bow drawn, bow drawn one pixel further out, and shot. From the side the
    /// bow stands at x = 4, 5, 5.
    /// </summary>
    static void AddShots(Atlas atlas, string name, Person archer)
    {
        for (int frame = 0; frame < 3; frame++)
        {
            string bow = frame == 2 ? "bow-shot" : "bow-draw";
            int far = frame == 0 ? 0 : 1;
            atlas.AddStep($"{name}/attack/{frame}", archer.With(archer.Draw("side", 0), bow, 4 + far, 6), Person.Middle);
            foreach (string view in new[] { "up", "down" })
            {
                // The distance passed on is 1, 2, 2 to the north and -2, -1, -1 to the south.
                var shot = archer.Point(archer.Draw(view, 0), bow, view, view == "up" ? far + 1 : far - 2);
                atlas.AddStep($"{name}/attack-{view}/{frame}", shot, Person.Middle, Person.Foot);
            }
        }
    }

    /// <summary>
    /// Each grid named in Beasts needs two more with the endings 1 and 2, such as "pig1" and
    /// "pig2"; a missing one throws. Only the one with "-back" may be absent, and Falling then gets
    /// null.
    /// </summary>
    static void AddBeasts(Atlas atlas, Dictionary<string, Grid> grids)
    {
        foreach (var (name, grid, recolour) in Beasts)
        {
            Falling.AddAnimal(atlas, name, grids[grid].Draw(recolour), grids.GetValueOrDefault(grid + "-back")?.Draw(recolour));
            for (int frame = 0; frame < 3; frame++)
            {
                var step = grids[frame == 0 ? grid : $"{grid}{frame}"].Draw(recolour);
                // The column comes from the standing grid in all frames, even if a step is wider,
                // so that the animal doesn't jitter. Half the width is rounded up: 13 gives 7, 12
                // gives 6.
                atlas.AddStep($"{name}/walk-side/{frame}", step, (grids[grid].Width + 1) / 2);
            }
            // The first step also serves as the leap in the attack.
            Stances.AddTo(atlas, name, grids[grid].Draw(recolour), grids[grid + "1"].Draw(recolour), (grids[grid].Width + 1) / 2);
        }
    }

    static void AddUndead(Atlas atlas, Dictionary<string, Grid> grids)
    {
        for (int i = 0; i < 2; i++)
        {
            string rags = i == 0 ? "3s2rcSbR" : "3X2Dcrba", rot = "jZim";
            var zombie = new Person(grids, "rot", "tunic", "", rot, rags);
            // From behind the body hides the outstretched arms, so that picture stays as it is.
            // The zombie without arms is passed on for the picture in which he lies dead.
            AddWalk(atlas, $"zombie/{i}", (view, frame) => view switch
            {
                "side" => zombie.With(zombie.Draw(view, frame), "reach-side", 6, 7),
                "down" => zombie.With(zombie.Draw(view, frame), "reach-down", 1, 8),
                _ => zombie.Draw(view, frame),
            }, zombie);
            for (int frame = 0; frame < 3; frame++)
            {
                // The arms first reach to 5, then to 7 in both later frames. Math.Min keeps the
                // legs in step 1 for these two, so frames 1 and 2 look the same.
                int far = frame == 0 ? 5 : 7;
                var strike = zombie.With(zombie.Draw("side", Math.Min(frame, 1)), "reach-side", far, far);
                atlas.AddStep($"zombie/{i}/attack/{frame}", strike, Person.Middle);
                var step = zombie.With(zombie.Draw("down", Math.Min(frame, 1)), "reach-down", 1, far + 2);
                atlas.AddStep($"zombie/{i}/attack-down/{frame}", step, Person.Middle, Person.Foot);
                atlas.AddStep($"zombie/{i}/attack-up/{frame}", zombie.Draw("up", Math.Min(frame, 1)), Person.Middle);
            }
        }
    }

    static void AddFishers(Atlas atlas, Dictionary<string, Grid> grids)
    {
        var fisher = new Person(grids, "hat", "tunic");
        // A lost boat is its hull turned over, without the fisher.
        atlas.AddStanding("fishing-boat/dead/0", grids["hull-side"].Draw().UpsideDown());
        foreach (string view in new[] { "down", "side", "up" })
        {
            // There are two hulls, and the view from behind uses the one from the front. The
            // longer side view starts further left, at -7 instead of -2.
            var (side, left) = view == "side" ? ("side", -7) : ("down", -2);
            var boat = fisher.With(fisher.Draw(view, 0), $"hull-{side}", left, 8);
            // The fisher only fishes while the boat lies still
            var fishing = fisher.With(boat.Copy(), "rod", 8, 1);
            // The boat rocks: wave 0 lifts it by two pixels and wave 1 by one, while the foam
            // stays in row 12.
            foreach (var (action, picture) in new[] { ("walk", boat), ("rest", fishing) })
                for (int wave = 0; wave < 2; wave++)
                    atlas.AddStep($"fishing-boat/{action}-{view}/{wave}", fisher.With(new Canvas(boat.Width, boat.Height)
                        .Stamp(picture, 0, wave - 2), $"foam-{side}{wave}", left - 1, 12), Person.Middle);
        }
    }

    static void AddCrawlers(Atlas atlas)
    {
        // A slime squashes and stretches; each level is larger
        foreach (var (level, width, height) in new[] { (0, 9, 7), (1, 12, 9), (2, 17, 13) })
            for (int frame = 0; frame < 3; frame++)
            {
                // What is added to the width is taken from the height: level 0 is 9 x 7, then 10 x
                // 6, then 8 x 8.
                int squash = frame == 0 ? 0 : frame == 1 ? 1 : -1;
                // The puddle is needed once for each level, hence only in the first round. At
                // level 0 it is 13 x 5.
                if (frame == 0) atlas.AddStanding($"acid-slime/{level}/dead/0", Creatures.Slime(width + 4, height / 2 + 2));
                var slime = Creatures.Slime(width + squash, height - squash);
                atlas.AddStanding($"acid-slime/{level}/walk-side/{frame}", slime);
                // At rest the slime only switches between its normal and its flat shape.
                if (frame < 2) atlas.AddStanding($"acid-slime/{level}/rest-side/{frame}", slime);
            }
        // The column for these widths is 6, 9 and 13, and has to be the same for walking and for
        // Stances, or the beetle would jump between the two.
        foreach (var (level, width, height) in new[] { (0, 9, 6), (1, 14, 9), (2, 23, 15) })
        {
            Falling.AddAnimal(atlas, $"ancient-cockroach/{level}", Creatures.Beetle(width, height, 0));
            for (int frame = 0; frame < 3; frame++)
                atlas.AddStep($"ancient-cockroach/{level}/walk-side/{frame}", Creatures.Beetle(width, height, frame), width / 2 + 2);
            Stances.AddTo(atlas, $"ancient-cockroach/{level}", Creatures.Beetle(width, height, 0), Creatures.Beetle(width, height, 1),
                width / 2 + 2);
        }
    }

    /// <param name="dying">The person without what he holds, for the picture in which he lies dead. If missing, no fall is drawn.</param>
    static void AddWalk(Atlas atlas, string name, Func<string, int, Canvas> draw, Person? dying = null)
    {
        // The fall begins with the person as he walks, with all he holds.
        if (dying is not null) Falling.AddPerson(atlas, name, draw("down", 0), dying.Draw("down", 0));
        foreach (string view in new[] { "down", "side", "up" })
        {
            for (int frame = 0; frame < 3; frame++) atlas.AddStep($"{name}/walk-{view}/{frame}", draw(view, frame), Person.Middle);
            // Resting starts from frame 0 of the walk, so a person who stops doesn't change his
            // pose.
            Stances.AddRest(atlas, $"{name}/rest-{view}", draw(view, 0), Person.Middle);
        }
    }
}
