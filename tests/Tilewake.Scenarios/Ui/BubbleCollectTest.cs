/*
 * Follows one player through a day: he collects all his bubbles, loads the saved world and creates
 * a new one, and finds no visible bubble in either. Only when the mock calendar moves on by a day
 * and the world is loaded again do bubbles come back.
 */
using Tilewake.Ui.Screens;

namespace Tilewake.Scenarios;

/// <summary>The player can collect three bubbles of energy per day, and no trick gives more.</summary>
public sealed class BubbleCollectTest : AGameTest
{
    const int Limit = 3;

    readonly Mock.DateTimeProvider calendar = new();

    protected override void SubstituteResources()
    {
        Mock.MapWithSize(32, ETileType.Forest);
        ResourceSubstitute.ReplaceSubstitute<IDateTimeProvider>(calendar);
        ResourceSubstitute.ReplaceSubstitute<IDailyEnergyDatabase>(new Mock.DailyEnergyDatabase(new(default, 1, 1, 1, 1, 10, 10, Limit)));
    }

    int Bubbles => GetViews<BubbleItemView>().Count(bubble => bubble.BubbleButton.IsVisible);

    void PlaceHumans()
    {
        Take(EToolType.Human);
        UseTool(MapCenter, 2);
    }

    void CollectDailyEnergy()
    {
        for (int i = 0; i < Limit; i++) Press("[BubbleItemView] Button - Bubble");
    }

    [Fact]
    public void BubbleCollect_Test()
    {
        RunGame();
        PlaceHumans();
        CollectDailyEnergy();
        AssertObjectInactive("[BubbleItemView] Button - Bubble");
        Wait(3);
        Assert.Equal((0, Limit), (Bubbles, Get<IBalanceState>().Energy.Value));

        SaveWorld();
        LoadWorld();
        Wait(3);
        // A reload on the same day must not bring back bubbles that were already collected.
        Assert.Equal(0, Bubbles);

        Press("[MenuView] Button - Menu");
        Press("[MenuView] Button - NewGame");
        Press("[CreateWorldView] Button - Create");
        Press("[ConfirmationView] Button - Ok");
        Wait(2);
        PlaceHumans();
        Wait(3);
        Assert.Equal(0, Bubbles);

        // The offset is set before the load, so the reloaded world meets the new day. How many
        // bubbles are visible after three seconds is left open, from 1 to 3.
        calendar.Offset = TimeSpan.FromDays(1);
        SaveWorld();
        LoadWorld();
        Wait(3);
        Assert.InRange(Bubbles, 1, Limit);
    }
}
