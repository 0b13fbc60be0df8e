using R3;

namespace Tilewake.Tests.Persistence;

public class ProfileTests
{
    [Fact]
    public void The_profile_is_there_again_after_the_last_frame()
    {
        string folder = Directory.CreateTempSubdirectory("tilewake").FullName;
        using (var first = new GameFixture(folder: folder).Enter())
        {
            first.Run(2);
            Assert.False(File.Exists(Path.Combine(folder, "technologies")));
            var profile = first.Get<IProfileState>();
            for (int i = 0; i < 10; i++) profile.Balance.Coins.AddForce(5);
            profile.Balance.Energy.Value = 7;
            profile.Technologies.LearnedObservable.Subscribe(_ => profile.Technologies.Era.Value = EEraType.Primal);
            profile.Technologies.SetLearned((TechnologyId)12);
            profile.Technologies.SetLearned((TechnologyId)12);
            profile.UnlockTool.Add(EToolType.Meteorite, 30);
            profile.UnlockTool.Add(EToolType.Meteorite, 60);
            Assert.Equal([1, 2], [first.Get<IUnlockedWorldSlotsState>().IncrementWatched(2), first.Get<IUnlockedWorldSlotsState>().IncrementWatched(2)]);
        }
        Assert.Equal("""{"points":50,"energy":7}""", File.ReadAllText(Path.Combine(folder, "balance")));
        Assert.Equal("""{"era":1,"technologies":[{"value":12}]}""", File.ReadAllText(Path.Combine(folder, "technologies")));
        Assert.Equal("""{"slots":[{"slotId":2,"watched":2}]}""", File.ReadAllText(Path.Combine(folder, "unlocked_world_slots")));
        Assert.EndsWith("""RemainingTimeS":{"value":60}}]}""".Replace("R", "r"), File.ReadAllText(Path.Combine(folder, "unlocked_tools")));

        // One bad value costs itself only, a bad file falls back to the one before it
        File.WriteAllText(Path.Combine(folder, "balance"), """{"points":-4,"energy":7}""");
        File.WriteAllText(Path.Combine(folder, "slot_machine"), "{");
        using (var second = new GameFixture(folder: folder).Enter())
        {
            var profile = second.Get<IProfileState>();
            Assert.Equal((0, 7), (profile.Balance.Coins.Value, profile.Balance.Energy.Value));
            Assert.True(profile.Technologies.IsLearned((TechnologyId)12));
            Assert.Equal(60, profile.UnlockTool.GetUnlockEndTimeS(EToolType.Meteorite)!.CurrentValue);
            Assert.Equal(0, second.Get<ISlotMachineState>().SpinsWin.Value);
        }
        Assert.True(File.Exists(Path.Combine(folder, "slot_machine.damaged")));
        Directory.Delete(folder, recursive: true);
    }
}
