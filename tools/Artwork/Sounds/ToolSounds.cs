/*
 * Builds the tool, hand and nature sounds by mixing layers: a silent canvas of fixed length gets
 * bursts, rings, struck bodies and filtered noise added at chosen moments. The recipes hold only
 * functions, so nothing is generated until SoundFiles calls Make with a take number, then adds
 * reverberation and calls Finish. Finish brings each sound to a common loudness, so gains here set
 * the balance between layers, not the final level. Filter, Shape and the like change their sound
 * in place and return it, so their position in a chain decides which layers they affect. The
 * methods keep no state between calls, which matters because takes are made in parallel.
 */
namespace Artwork.Sounds;

/// <summary>Sounds of tools, hands and feet: earth, water, leaves, wood, iron and ice.</summary>
static class ToolSounds
{
    /// <summary>Room and Wet of sounds outdoors and close by, which have hardly any reverberation.</summary>
    public const double Near = 0.3, Dry = 0.05;

    /// <summary>
    /// The number of takes must fit the method behind it. Axe, Hit, Blades, Arrow, Splash and
    /// BushSpawn use the take as an index into a table, so a count beyond its rows throws. DigUp,
    /// DigDown and Ignite would repeat their last variant unchanged, and Hammer starts again at its
    /// first row. A recipe with one take is written under its plain name, one with several gets
    /// numbers from 1.
    /// </summary>
    public static readonly Recipe[] All =
    [
        new("TreeSpawn", 3, take => Sound.Silence(0.8).Add(Sound.Ring(0.3, 150 + 15 * take, 62, 13, 0.06), 0, 0.4)
            .Add(Log(0.3, 170 + 30 * take, 1 + take), 0, 0.6).Add(Creak(0.3, 320 + 60 * take, 1 + take), 0.03, 0.5)
            .Add(Rustle(0.6, 2 + take, 900), 0.06, 1.1).Add(Rustle(0.6, 5 + take, 3000), 0.08 + 0.05 * take, 0.9), 0.5),
        new("BushSpawn", 3, BushSpawn, Near, Dry),
        new("BuildingConstruction", 2, take => Sound.Silence(1.5).Add(Hammer(take)).Add(Hammer(take + 1), 0.27, 0.85)
            .Add(Hammer(take + 2), 0.55)
            .Add(Creak(0.3, 240, 7 + take), 0.8, 0.2).Add(Hammer(take + 3), 1.08, 0.95), 0.6),
        new("Hammer", 6, Hammer, Near, Dry),
        new("Axe", 6, Axe, Near, Dry),
        new("TreeFall", 2, TreeFall, 0.9),
        new("Mow", 3, Mow, Near, Dry),
        new("DigUp", 3, DigUp, 0.3),
        new("DigDown", 3, DigDown, 0.3),
        new("Splash", 3, Splash, Near, Dry),
        new("Pour", 2, Pour, Near, Dry),
        new("Ice", 1, _ => Ice(), 0.8),
        new("Hit", 4, Hit, 0.3),
        new("Blades", 4, Blades, 0.5),
        new("Arrow", 5, Arrow, Near, Dry),
        new("Collapse", 2, Collapse, 0.9),
        new("Fall", 3, take => Sound.Silence(0.5).Add(Sound.Ring(0.3, 170 - 20 * take, 82, 15, 0.04), 0, 0.5)
            .Add(Sound.Burst(0.2, 60 + take, 20, 0.01).Filter(Pass.Band, 420 + 130 * take, 0.5), 0, 1.8 - 0.5 * take)
            .Add(Sound.Burst(0.16, 66 + take, 28, 0.01).Filter(Pass.Band, 300, 0.6), 0.08 + 0.05 * take, take)
            .Add(Rustle(0.3, 63 + take, 1700), 0.02, 0.6), 0.3),
        new("Blessing", 1, _ => Charm([0, 2, 3, 5, 7, 8], 1), 1.4, 0.16),
        new("Curse", 1, _ => Charm([2, 0, -2, -3, -5], 2).Filter(Pass.Low, 1500)
            .Add(Sound.Tone(1.5, t => 92 + 3 * Math.Sin(t * 30)).Shape(t => Sound.Swell(t, 0, 1.4)), 0, 0.5), 1.4, 0.16),
        new("Haste", 1, _ => Whoosh(0.5, 70, 500, 3200).Add(Charm([3, 5, 7], 0.6), 0.08, 0.5), 0.5),
        new("Slowness", 1, _ => Whoosh(0.8, 71, 240, 900).Add(Charm([2, 0, -3], 1.5).Filter(Pass.Low, 1800), 0.05, 0.7), 0.7),
        new("Ignite", 3, Ignite, Near, Dry),
        new("Plague", 2, take => Flies(76 + take), 0.4),
    ];

    /// <summary>A trunk or a beam that is struck.</summary>
    public static Sound Log(double seconds, double pitch, int seed) => Sound.Struck(seconds, seed, pitch, pitch * 22, 30, 0.45)
        .Add(Sound.Burst(0.05, seed, 120).Filter(Pass.Low, 6000), 0, 0.8);

    /// <summary>Wood that is struck, without a pitch: the farther from its middle, the sooner a part of it fades.</summary>
    public static Sound Knock(double pitch, double decay, int seed)
    {
        // The struck pitches, from one octave below the middle to two above, are mixed in quietly,
        // to give the noise below some grain without a clear note.
        var sound = Sound.Silence(0.4).Add(Sound.Struck(0.4, seed, pitch / 2, pitch * 4, 0.9 * decay, 0.3, 30), 0, 0.3);
        // Each octave is a noise band of its own, since one filter could not give the bands
        // separate decays. For pitch 900 and decay 15, the middle band fades at 15, those at 450
        // and 1800 at 26.25, and the top one at 7200 at 48.75. The seeds run from 10 * seed - 2 to
        // 10 * seed + 3, so neighbouring seeds share no noise.
        foreach (var (octave, gain) in new[] { (-2, 0.35), (-1, 0.8), (0, 1.0), (1, 0.9), (2, 0.8), (3, 0.5) })
            sound.Add(Sound.Burst(0.4, 10 * seed + octave, decay * (1 + 0.75 * Math.Abs(octave)))
                .Filter(Pass.Band, pitch * Math.Pow(2, octave), 1.1), 0, gain);
        return sound;
    }

    // Iron on a wooden peg. Each take begins a little later or earlier, or builders would strike like a machine
    static Sound Hammer(int take)
    {
        // BuildingConstruction also calls this, with take + 1 to take + 3, so the remainder keeps
        // the index within the six rows. The seeds below use the whole number: take 6 would have
        // the rhythm of take 0 but other noise.
        var (at, pitch, decay, bounce, iron) = new[]
        {
            (0.0, 900, 15, 0.0, 0.25), (0.07, 1150, 22, 0.085, 0.45), (0.03, 640, 13, 0, 0.1), (0.11, 1000, 18, 0, 0.3),
            (0.05, 780, 17, 0.1, 0.2), (0.09, 1300, 20, 0, 0.38),
        }[take % 6];
        var sound = Sound.Silence(0.55).Add(Knock(pitch, decay, 50 + take), at)
            .Add(Sound.Struck(0.25, 60 + take, 2600, 9000, 38), at, iron);
        // A bounce of 0 means a single strike. Otherwise the same knock follows 85 or 100 ms later
        // at about a third of the strength, with a seed of its own so that it is no exact echo.
        return bounce > 0 ? sound.Add(Knock(pitch, decay, 70 + take), at + bounce, 0.35) : sound;
    }

    // The blade bites into the trunk, and chips fly
    static Sound Axe(int take)
    {
        // The columns are the start in seconds, the pitch, the decay and the number of chips.
        // There is no remainder here, so the recipe may have no more takes than there are rows.
        var (at, pitch, decay, chips) = new[]
        {
            (0.09, 520, 14, 9), (0.05, 760, 20, 3), (0.15, 430, 11, 16), (0.12, 620, 17, 6), (0.07, 480, 16, 12), (0.14, 690, 13, 5),
        }[take];
        // The chips start 30 ms after the blow and spread over a longer time with each take, from
        // 0.12 s to 0.27 s. Even the last take ends before 0.65 s; a longer spread needs a longer
        // canvas, because Add drops what passes the end.
        return Sound.Silence(0.65).Add(Knock(pitch, decay, 11 + take), at)
            .Add(Sound.Burst(0.15, 15 + take, 50).Filter(Pass.Band, 2300), at)
            .Add(Sound.Burst(0.15, 25 + take, 60).Filter(Pass.Band, 1500), at + 0.025)
            .Add(Chips(12 + take, chips, 0.12 + 0.03 * take), at + 0.03, 0.4);
    }

    // A sickle goes through the stalks, which fall
    static Sound Mow(int take)
    {
        // Take 2 starts 0.06 s later and has its pitches multiplied by 0.76, so its whoosh peaks
        // at about 471 instead of 620.
        double later = 0.03 * take, deeper = 1 - 0.12 * take;
        return Sound.Silence(0.55).Add(Whoosh(0.24, 13 + take, 260 * deeper, 620 * deeper), later, 1.6)
            .Add(Grains(0.14, 60, 900 * deeper, 5500 * deeper, 16 + take), 0.09 + later, 0.9)
            .Add(Rustle(0.26, 19 + take, 1700 * deeper), 0.15 + later, 0.45);
    }

    // Strokes of a hand through leaves
    static Sound BushSpawn(int take)
    {
        // Each stroke is a bell curve that rises about twice as fast as it falls: it is at 37 % of
        // its peak 35 ms before the middle and again 75 ms after it. Strokes are added up, so
        // close ones run into each other instead of leaving a gap.
        double strokes(double t)
        {
            double sum = 0;
            foreach (double at in new double[][] { [0.08, 0.27], [0.05, 0.19, 0.36], [0.14] }[take])
                sum += t < at ? Math.Exp(-Math.Pow((t - at) / 0.035, 2)) : Math.Exp(-Math.Pow((t - at) / 0.075, 2));
            return sum;
        }
        const double seconds = 0.6;
        // Flutter comes before the two Adds and so affects only the leaf noise, while the final
        // Shape puts the strokes on all three layers at once. Moving it forward would let grains
        // sound between the strokes.
        return Sound.Noise(seconds, 5 + take).Filter(Pass.Band, 900, 0.4).Filter(Pass.Low, 5500).Flutter(80, 5 + take)
            .Add(Grains(seconds, 130, 600, 6000, 8 + take), 0, 0.9)
            .Add(Sound.Noise(seconds, 11 + take).Filter(Pass.Low, 280), 0, 0.9).Shape(strokes);
    }

    // Earth is thrown up at once, in two lots, or slowly
    static Sound DigUp(int take) => take switch
    {
        0 => Sound.Silence(0.45).Add(Gravel(0.3, 15, t => 480 + 1400 * t)).Add(Sound.Ring(0.2, 110, 190, 18, 0.1), 0.02, 0.3),
        1 => Sound.Silence(0.5).Add(Gravel(0.14, 16, t => 700 + 2600 * t)).Add(Gravel(0.22, 17, t => 560 + 1200 * t), 0.17, 0.9)
            .Add(Sound.Ring(0.2, 140, 230, 20, 0.1), 0.16, 0.5),
        _ => Sound.Silence(0.5).Add(Gravel(0.4, 18, t => 300 + 1300 * t).Shape(t => t * 5))
            .Add(Sound.Ring(0.35, 80, 150, 14, 0.12), 0, 0.25),
    };

    // Earth slides down, a spade goes in, or wet ground gives way
    static Sound DigDown(int take) => take switch
    {
        0 => Sound.Silence(0.5).Add(Gravel(0.34, 20, t => 950 - 1500 * t)).Add(Sound.Ring(0.3, 190, 88, 16), 0.06, 0.55),
        1 => Sound.Silence(0.5).Add(Sound.Burst(0.1, 21, 45).Filter(Pass.Band, 1500, 0.5), 0, 1.6)
            .Add(Sound.Ring(0.2, 230, 100, 22), 0, 0.6).Add(Gravel(0.3, 22, t => 500 + 700 * t), 0.14, 0.8),
        _ => Sound.Silence(0.5).Add(Gravel(0.2, 23, t => 420 + 900 * t), 0, 0.8).Add(Gravel(0.2, 24, t => 1100 - 2500 * t), 0.17)
            .Add(Sound.Ring(0.3, 150, 70, 13), 0.2, 0.8),
    };

    // A fist, a flat hand, a soft blow and a hard one
    static Sound Hit(int take)
    {
        // The columns are the gain of the deep ring, the pitch and decay of the slap, and the gain
        // of the hard knock, where 0 leaves the knock out.
        var (deep, pitch, decay, knock) = new[]
            { (0.7, 700, 38, 0.0), (0.2, 1700, 60, 0.2), (0.9, 420, 24, 0), (0.45, 1100, 50, 0.8) }[take];
        // The attack of the slap is 2, 5, 8 and again 2 ms for the four takes, so the soft blow
        // has the slowest start. Drive comes last because it must bend the sum: where layers
        // coincide they are pressed together, which makes the blow denser.
        return Sound.Silence(0.3).Add(Sound.Ring(0.22, 270 - 25 * take, 100, 24, 0.03), 0, deep)
            .Add(Sound.Burst(0.16, 30 + take, decay, 0.002 + 0.003 * (take % 3)).Filter(Pass.Band, pitch, 0.5), 0, 2.4)
            .Add(Log(0.15, 330, 34 + take), 0.004, knock).Drive(1.4);
    }

    // Iron on iron; some takes scrape more, one strikes a shield
    static Sound Blades(int take)
    {
        var (pitch, decay, scrape, shield) = new[]
            { (360, 13, 0.5, 0.6), (560, 22, 1.3, 0.4), (280, 17, 0.3, 1.1), (430, 9, 0.8, 0.5) }[take];
        // The scrape is noise through a sharp band-pass that climbs from 2400 to 5200 within its
        // 0.2 s, while its swell lets it come and go without a click.
        var sound = Sound.Silence(0.75).Add(Sound.Struck(0.7, 34 + take, pitch, 8500, decay, 0.3, 30))
            .Add(Sound.Burst(0.09, 38 + take, 40).Filter(Pass.High, 1800), 0, 0.7)
            .Add(Sound.Noise(0.2, 42 + take).Filter(Pass.Band, t => 2400 + 14000 * t, 2.5)
                .Shape(t => Sound.Swell(t, 0, 0.2)), 0.02, scrape)
            .Add(Log(0.2, 180, 46 + take), 0, shield);
        // Takes 1 and 3 get a second, higher and shorter clash, after 0.11 s and 0.15 s.
        if (take % 2 == 1)
            sound.Add(Sound.Struck(0.4, 50 + take, pitch * 1.3, 9000, decay * 1.6, 0.3), 0.09 + 0.02 * take, 0.6);
        // The strike is built apart and then set 60 ms into the whoosh, close to the whoosh's
        // loudest moment at 70 ms. The low-pass goes over the whole mix and takes the edge off the
        // iron.
        return Sound.Silence(0.8).Add(Whoosh(0.14, 54 + take, 350, 800 + 100 * take)).Add(sound, 0.06).Filter(Pass.Low, 7500);
    }

    // The thump of the string, and the whirr of the feathers
    static Sound Arrow(int take)
    {
        // Start and length of the flight in seconds. Their sum must stay below the canvas of 0.5
        // s, or the end of the swell is cut off; the longest here ends at 0.44 s.
        var (after, flight) = new[] { (0.09, 0.24), (0.07, 0.17), (0.12, 0.32), (0.08, 0.28), (0.1, 0.2) }[take];
        // Throat replaces the noise by four narrow bands, which give the air a whistling colour,
        // and Flutter then chops it into a whirr.
        return Sound.Silence(0.5).Add(Sound.Burst(0.2, 42 + take, 48).Filter(Pass.Band, 650, 0.4), 0, 3)
            .Add(Sound.Ring(0.2, 190, 100, 26))
            .Add(Sound.Noise(flight, 48 + take).Throat((1020, 5, 1), (2050, 6, 1), (3080, 7, 1), (4700, 7, 1)).Flutter(60, 48 + take)
                .Shape(t => Sound.Swell(t, 0, flight)), after, 2.2);
    }

    // The flame leaps up at once, slowly, or in two bursts, and flaps
    static Sound Ignite(int take) => take switch
    {
        0 => Sound.Silence(0.9).Add(Flame(0.75, 0.06, 24, 80)).Add(Ambience.Crackle(0.8, 84, 20), 0.05, 0.35),
        1 => Sound.Silence(1).Add(Flame(0.9, 0.3, 17, 81)).Add(Ambience.Crackle(0.7, 89, 14), 0.2, 0.35),
        _ => Sound.Silence(1).Add(Flame(0.3, 0.06, 30, 82), 0, 0.7).Add(Flame(0.7, 0.06, 20, 83), 0.2)
            .Add(Ambience.Crackle(0.8, 94, 17), 0.1, 0.35),
    };

    /// <summary>
    /// Three bands of noise share one envelope, so the whole flame flaps together. It climbs to
    /// full strength during rise, which must be above 0 because the first sample would otherwise be
    /// 0 / 0. The last factor stays at 1 for the first 37.5 % of the duration and then falls evenly
    /// to 0: a flame of 0.75 s begins to fade at about 0.28 s.
    /// </summary>
    static Sound Flame(double seconds, double rise, double flutter, int seed) => Sound.Silence(seconds)
        .Add(Sound.Noise(seconds, seed).Filter(Pass.Low, 210, 0.9), 0, 3.5)
        .Add(Sound.Noise(seconds, seed + 10).Filter(Pass.Low, 900), 0, 0.7)
        .Add(Sound.Noise(seconds, seed + 20).Filter(Pass.High, 900).Filter(Pass.Low, 6000), 0, 0.16)
        .Shape(t => (0.35 + 1.3 * Math.Pow(Chance.Smooth(t * flutter, 0, seed), 1.5)) * Math.Min(1, t / rise)
            * Math.Min(1, 1.6 * (1 - t / seconds)));

    /// <summary>Many short bursts at pitches by chance: stalks, drops, small leaves.</summary>
    public static Sound Grains(double seconds, int count, double low, double high, int seed)
    {
        // The extra 0.03 s is the length of one grain, so that a grain starting at the very end
        // still fits.
        var sound = Sound.Silence(seconds + 0.03);
        // The last argument of Chance.At separates the draws for decay, pitch, time and gain.
        // Pitches are spread by ratio, not by difference: from 600 to 6000, a chance of 0.5 gives
        // about 1900. The cube keeps most grains quiet and lets a few stand out: 0.5 gives a gain
        // of 0.44, while 1 gives 1.75.
        for (int i = 0; i < count; i++)
            sound.Add(Sound.Burst(0.03, 1000 * seed + i, 150 + 250 * Chance.At(i, seed))
                .Filter(Pass.Band, low * Math.Pow(high / low, Chance.At(i, seed, 1)), 0.8),
                seconds * Chance.At(i, seed, 2), 0.25 + 1.5 * Math.Pow(Chance.At(i, seed, 3), 3));
        return sound;
    }

    /// <summary>Many leaves that brush past each other.</summary>
    public static Sound Rustle(double seconds, int seed, double pitch)
    {
        var sound = Sound.Silence(seconds);
        // About 110 leaves a second, so 0.6 s has some 66. Their seeds start at seed * 100, so a
        // rustle of more than about 0.9 s would reach into the noise of the next seed.
        for (int i = 0; i < seconds * 110; i++)
        {
            // The start is a fraction of the duration and stops at 0.9 to leave room for the leaf.
            // In short rustles that room is less than the longest leaf of 55 ms, and Add cuts the
            // rest.
            double at = Chance.At(i, seed) * 0.9, length = 0.02 + 0.035 * Chance.At(i, seed, 3);
            // The root moves the loudest moment forward to a quarter of the duration; at 0.9 the
            // sine is down to about 0.16, so the leaves settle slowly.
            sound.Add(Sound.Noise(length, seed * 100 + i).Shape(t => Sound.Swell(t, 0, length))
                .Filter(Pass.Band, pitch * (0.6 + 1.2 * Chance.At(i, seed, 1)), 1.1), at * seconds,
                Math.Sin(Math.Sqrt(at) * Math.PI) * (0.2 + Math.Pow(Chance.At(i, seed, 2), 2)));
        }
        return sound;
    }

    /// <summary>
    /// The same swell drives pitch and loudness, so the air is highest and loudest in the middle
    /// and returns to its first pitch at the end. From 260 to 620, a quarter of the way in, the
    /// pitch is about 515 and the gain 0.57.
    /// </summary>
    public static Sound Whoosh(double seconds, int seed, double from, double to) =>
        Sound.Noise(seconds, seed).Filter(Pass.Band, t => from + (to - from) * Sound.Swell(t, 0, seconds), 1.6)
            .Shape(t => Math.Pow(Sound.Swell(t, 0, seconds), 1.6));

    /// <summary>Stones that tumble: each a short knock.</summary>
    public static Sound Chips(int seed, int count, double seconds)
    {
        var sound = Sound.Silence(seconds + 0.08);
        for (int i = 0; i < count; i++)
        {
            double pitch = 600 + 2600 * Chance.At(i, seed);
            // The burst and its faint ring form one chip before it is placed. The power 1.4 crowds
            // the chips towards the beginning: a chance of 0.5 puts one at 38 % of the time, not
            // at half.
            sound.Add(Sound.Burst(0.05, seed * 100 + i, 170).Filter(Pass.Band, pitch, 2.4)
                .Add(Sound.Ring(0.04, pitch, pitch * 0.97, 130), 0, 0.25),
                Math.Pow(Chance.At(i, seed, 1), 1.4) * seconds, 0.2 + 0.8 * Math.Pow(Chance.At(i, seed, 2), 2));
        }
        return sound;
    }

    /// <summary>
    /// The swell starts 50 ms before the sound does, so the earth is audible at once: for 0.3 s the
    /// first sample already has a swell of 0.43. The chips are added after the shaping and keep
    /// their own loudness.
    /// </summary>
    static Sound Gravel(double seconds, int seed, Func<double, double> pitch) =>
        Sound.Noise(seconds, seed).Filter(Pass.Band, pitch, 0.8)
            .Shape(t => Sound.Swell(t, -0.05, seconds) * (0.35 + Chance.Smooth(t * 110, 0, seed)))
            .Add(Chips(seed + 1, 18, seconds * 0.8), 0, 0.6);

    /// <summary>Wood that sticks and slips: each slip is a small knock in the same beam, and none of them comes in time.</summary>
    public static Sound Creak(double seconds, double pitch, int seed)
    {
        var sound = Sound.Silence(seconds);
        int slip = 0;
        // The step to the next slip is random twice: a slow drift changes the rate, and a chance
        // makes each gap uneven. With 0.5 for both, the gap is 1 / 73 s, about 14 ms. Arguments
        // are evaluated from left to right, so the burst takes its seed from the old slip number,
        // while its gain and the next gap use the increased one.
        for (double at = 0; at < seconds; at += (0.3 + 1.4 * Chance.At(slip, seed)) / (38 + 70 * Chance.Smooth(at * 7, 0, seed)))
            sound.Add(Sound.Burst(0.012, seed * 500 + slip, 420), at, 0.3 + Math.Pow(Chance.At(++slip, seed, 1), 2));
        // The five resonances are applied to the finished row of clicks, not to each click, so
        // they ring on from one slip to the next like a single beam. Gain makes up for what the
        // narrow bands remove.
        return sound.Throat((pitch, 4, 1), (pitch * 1.83, 6, 0.9), (pitch * 3.1, 6, 0.9), (pitch * 5.3, 5, 0.7), (pitch * 9.7, 3, 0.5))
            .Shape(t => Sound.Swell(t, 0, seconds)).Gain(4);
    }

    /// <summary>Fibres that tear: a branch, a trunk, a beam.</summary>
    static Sound Crack(int seed, double pitch)
    {
        // The struck body sets the length of 0.16 s. The small snaps below start between 0.01 s
        // and 0.11 s and last 0.02 s, so they fit.
        var sound = Sound.Struck(0.16, seed, pitch, 9000, 42, 0.4).Add(Sound.Burst(0.05, seed, 70), 0, 1.1);
        for (int i = 0; i < 5; i++)
            sound.Add(Sound.Burst(0.02, seed * 10 + i, 230).Filter(Pass.High, 700), 0.01 + 0.1 * Chance.At(i, seed),
                0.7 * Chance.At(i, seed, 1));
        return sound;
    }

    // Fibres tear ever faster, the crown rushes down, and branches break on the ground
    static Sound TreeFall(int take)
    {
        // The moment of the impact in seconds, from which the creak, the tears, the rush and the
        // crash are timed. Moving it later also needs room on the canvas of 2.2 s.
        double ground = 1.05 + 0.1 * take;
        var sound = Sound.Silence(2.2).Add(Creak(ground - 0.1, 290 - 50 * take, 18 + take), 0, 0.7);
        int tears = 7 + 2 * take;
        // The power 0.6 makes the tears follow each other ever faster. For take 0 with a chance of
        // 0.5, the first two come at about 0.11 s and 0.30 s, the last two at 0.72 s and 0.79 s,
        // all before the trunk lands at 1.05 s.
        for (int i = 0; i < tears; i++)
            sound.Add(Crack(200 + 20 * take + i, 260 + 300 * Chance.At(i, 19 + take)),
                (ground - 0.2) * Math.Pow((i + 0.5 * Chance.At(i, 20 + take)) / tears, 0.6),
                0.25 + 0.5 * Math.Pow(Chance.At(i, 21 + take), 2));
        for (int i = 0; i < 6; i++)
            sound.Add(Crack(300 + 20 * take + i, 420 + 500 * Chance.At(i, 22 + take)), ground + 0.35 * Chance.At(i, 23 + take), 0.35);
        // The whoosh starts 0.6 s before the impact and lasts 0.9 s, so it peaks 0.15 s before the
        // ground and fades under the crash.
        return sound.Add(Whoosh(0.9, 20 + take, 350, 1300), ground - 0.6, 0.9).Add(Rustle(0.7, 27 + take, 1900), ground - 0.55, 0.5)
            .Add(Sound.Ring(0.5, 130, 56, 9), ground, 0.7).Add(Log(0.4, 120, 24 + take), ground, 0.6)
            .Add(Sound.Burst(0.4, 21 + take, 14).Filter(Pass.Low, 1100), ground, 1)
            .Add(Rustle(0.8, 22 + take, 2300), ground + 0.02, 1.1).Filter(Pass.Low, 7000);
    }

    // Beams crack, walls come down, dust settles
    static Sound Collapse(int take)
    {
        var sound = Sound.Silence(1.7).Add(Creak(0.4, 260, 90 + take), 0, 0.8);
        for (int i = 0; i < 9; i++)
        {
            // The beams fall between 0.16 s and 0.91 s, a little denser at the beginning: a chance
            // of 0.5 gives 0.49 s.
            double at = 0.16 + 0.75 * Math.Pow(Chance.At(i, 91 + take), 1.2);
            sound.Add(Log(0.4, 140 + 230 * Chance.At(i, 92 + take), 900 + 20 * take + i), at, 0.4
                + 0.6 * Chance.At(i, 93 + take));
        }
        // The dust is a burst with a slow attack of 0.12 s whose low-pass sinks from 1600 to 610,
        // so it gets duller as it settles. Drive then binds the beams, the thud and the dust
        // together.
        return sound.Add(Sound.Ring(0.6, 110, 52, 7), 0.3, 0.6)
            .Add(Sound.Burst(1.1, 94 + take, 4, 0.12).Filter(Pass.Low, t => 1600 - 900 * t), 0.25, 0.9)
            .Add(Chips(95 + take, 40, 1.1), 0.35, 0.5).Drive(1.2);
    }

    /// <summary>The bubble of air that a drop takes under the water: its tone rises while it closes.</summary>
    public static Sound Drop(double seconds, double from, double to) =>
        Sound.Tone(seconds, t => from + (to - from) * Math.Pow(t / seconds, 1.5))
            .Shape(t => Math.Min(1, t * 400) * Math.Pow(1 - t / seconds, 1.3));

    // A slap, a body that plunges, and a curtain of water that falls back
    static Sound Splash(int take)
    {
        const double seconds = 1;
        // The moment in seconds at which the thrown water falls back, one for each take.
        double back = new[] { 0.38, 0.5, 0.3 }[take];
        // The inner envelope covers only the spray and its drops: a quick slap, a slower tail and
        // a hump when the water returns. For take 0 it is about 1.05 at the start, 0.43 at 0.2 s
        // and 0.9 at 0.38 s. The outer Shape fades all layers over the last quarter of a second.
        return Sound.Silence(seconds).Add(Sound.Burst(0.15, 17 + take, 45).Filter(Pass.Low, 2600), 0, 1.4)
            .Add(Sound.Burst(seconds, 20 + take, 5, 0.01).Filter(Pass.Low, 330), 0, 3.6)
            .Add(Sound.Ring(0.2, 170, 400, 18, 0.08), 0.1, 0.3)
            .Add(Sound.Noise(seconds, 23 + take).Filter(Pass.High, 350).Filter(Pass.Low, 3600).Flutter(40, 23 + take).Gain(0.8)
                .Add(Grains(seconds, 200, 500, 4500, 26 + take), 0, 1.5)
                .Shape(t => 0.7 * Math.Exp(-7 * t) + 0.35 * Math.Exp(-2.2 * t) + 0.7 * Math.Exp(-Math.Pow((t - back) / 0.1, 2))))
            .Shape(t => Math.Min(1, (seconds - t) * 4));
    }

    static Sound Pour(int take) => Stream(1.15 + 0.25 * take, 13 + 4 * take, 23 + take);

    /// <summary>Water that gurgles, with bubbles in it.</summary>
    public static Sound Stream(double seconds, double flutter, int seed)
    {
        // One curve opens the filter and raises the loudness together, so the water gets brighter
        // as it swells. A random value of 0.5 gives 0.9, thus a low-pass at 1100 and a gain of
        // 1.53. The 0.35 keeps the stream from falling silent.
        double gurgle(double t) => 0.35 + 1.1 * Chance.Smooth(t * flutter, 0, seed);
        var sound = Sound.Noise(seconds, seed).Filter(Pass.High, 220).Filter(Pass.Low, t => 650 + 500 * gurgle(t))
            .Shape(t => 1.7 * gurgle(t))
            .Add(Sound.Noise(seconds, seed + 2).Filter(Pass.High, 900).Filter(Pass.Low, 3500), 0, 0.4);
        // The number of bubbles does not grow with the duration, so a longer stream has them
        // farther apart.
        for (int i = 0; i < 34; i++)
        {
            double pitch = 260 + 700 * Chance.At(i, seed + 1);
            // Each bubble rises by 26 % during its 0.1 s. Its start is drawn from a span shortened
            // by that length, so it ends with the stream; the duration must therefore not be below
            // 0.1 s.
            sound.Add(Sound.Burst(0.1, 100 * seed + i, 45).Filter(Pass.Band, t => pitch * (1 + 2.6 * t), 5),
                (seconds - 0.1) * Chance.At(i, seed + 3), 0.5 + 2.2 * Math.Pow(Chance.At(i, seed + 4), 2));
        }
        return sound.Shape(t => Math.Min(1, t * 9) * Math.Min(1, (seconds - t) * 3));
    }

    static Sound Ice()
    {
        var sound = Sound.Silence(0.9);
        for (int i = 0; i < 18; i++)
        {
            // The cracks crowd towards the beginning: a chance of 0.5 gives 0.16 s of the possible
            // 0.5 s.
            double at = Math.Pow(Chance.At(i, 27), 1.6) * 0.5;
            // Add returns the whole sound, so the faint bell is mixed in beside the crack at the
            // same moment, not into it.
            sound.Add(Sound.Struck(0.2, 300 + i, 700 + 900 * Chance.At(i, 29), 10000, 40, 0.3, 12), at, 0.3 + 0.6 * Chance.At(i, 30))
                .Add(InterfaceSounds.Bell(0.36, InterfaceSounds.Note(8 + (int)(9 * Chance.At(i, 28))), 15), at, 0.1);
        }
        return sound.Add(Sound.Ring(0.3, 900, 260, 18, 0.03), 0, 0.5);
    }

    // Bells that follow each other while their light grows and fades
    static Sound Charm(int[] notes, double pace)
    {
        // Notes start 0.08 * pace apart but get 0.09 * pace of room, so a last note of 0.8 s fits.
        // Six notes at pace 1 give 1.34 s, and the last one begins at 0.4 s.
        var sound = Sound.Silence(0.8 + notes.Length * 0.09 * pace);
        for (int i = 0; i < notes.Length; i++)
        {
            double pitch = InterfaceSounds.Note(notes[i]);
            // The second layer is the light: a tone one octave higher with a slight vibrato. Its
            // squared swell peaks 0.4 s after the strike, when the bell is already fading.
            sound.Add(InterfaceSounds.Tongue(0.8, pitch, 72 + i, 5), i * 0.08 * pace, 0.6)
                .Add(Sound.Tone(0.8, t => pitch * 2 * (1 + 0.004 * Math.Sin(t * 36)))
                    .Shape(t => Math.Pow(Sound.Swell(t, 0, 0.8), 2)), i * 0.08 * pace, 0.14);
        }
        return sound;
    }

    static Sound Flies(int seed)
    {
        var sound = Sound.Silence(1.2);
        for (int fly = 0; fly < 4; fly++)
        {
            // Gives each fly its own seed, so that their wavering does not run in step; takes 76
            // and 77 use 760 to 763 and 770 to 773.
            int self = seed * 10 + fly;
            double pitch = 165 + 70 * Chance.At(fly, seed);
            // The saw supplies the overtones that the band-pass needs, since a sine would leave it
            // almost nothing to pass. The bands lie at 900, 1400, 1900 and 2400, which keeps the
            // four flies apart by ear.
            sound.Add(Sound.Tone(1.2, t => pitch * (1 + 0.3 * Chance.Smooth(t * 5, 0, self)), Sound.Saw)
                .Filter(Pass.Band, 900 + 500 * fly, 1)
                .Shape(t => Math.Pow(Sound.Swell(t, 0, 1.2), 0.7) * Chance.Smooth(t * 6, 3, self)), 0, 0.6);
        }
        return sound;
    }
}
