/*
 * Drives the game with random input and passes if nothing throws on the way. One test sends
 * pointer events to the screen, the other calls the tool strategies directly at places in the
 * world. Both end with another RunGame and 30 more frames.
 */
using Loom.Input;
using Loom.Ui;

namespace Tilewake.Scenarios;

/// <summary>Presses, drags and holds at random points, as a small child would do. None of it may cause an error.</summary>
public sealed class RandomPlayerTest : AGameTest
{
    /// <summary>
    /// The fixed seed gives the same sequence of numbers in each run, so a failure can be repeated.
    /// </summary>
    readonly Random random = new(7);

    protected override void SubstituteResources() => Mock.MapWithSize(96);

    Vector2 SomeButton()
    {
        var buttons = Get<UiRoot>().Descendants().OfType<Button>().Where(button => button.IsVisible).ToArray();
        return buttons.Length == 0 ? CenterScreen : Get<UiRoot>().ToScreen(buttons[random.Next(buttons.Length)].Rect.center);
    }

    void TouchSomething()
    {
        var point = random.Next(2) == 0 ? SomeButton() : new(random.Next(Host.ScreenSize.x), random.Next(Host.ScreenSize.y));
        // One touch in four is a drag, with a step of -20 to 20 on each axis; the others stay in
        // place.
        var step = random.Next(4) == 0 ? new Vector2(random.Next(-20, 21), random.Next(-20, 21)) : Vector2.Zero;
        void touch(PointerPhase phase)
        {
            // The point moves on after each phase. With 40 moves and a step of 20, the pointer is
            // lifted 41 steps, or 820, away from where it began, which may lie outside the screen.
            Host.Input.Pointers.Add(new(0, point, phase));
            SkipFrames(1);
            point += step;
        }
        touch(PointerPhase.Began);
        // One touch in eight lasts for 40 moves, the others for a single one.
        for (int i = random.Next(8) == 0 ? 40 : 1; i > 0; i--) touch(PointerPhase.Moved);
        touch(PointerPhase.Ended);
        SkipFrames(random.Next(12));
    }

    [Fact]
    public void Whatever_is_pressed_the_game_goes_on()
    {
        RunGame();
        Get<IBalanceState>().Coins.Set(5000);
        Get<IBalanceState>().Energy.Value = 500;
        for (int i = 0; i < 400; i++) TouchSomething();
        // The world that results from it can be saved and loaded
        RunGame();
        SkipFrames(30);
    }

    [Fact]
    public void Whatever_tools_meet_the_world_goes_on()
    {
        RunGame();
        var tools =
            Get<IEnumerable<IUseToolStrategy>>().Where(tool => tool.Type is not (EToolType.SelectHuman or EToolType.SelectSettlement))
                .ToArray();
        for (int i = 0; i < 300; i++)
        {
            var tool = tools[random.Next(tools.Length)];
            var units = Get<GameContext>().GetEntities().Where(entity => entity is { isUnit: true, hasPosition: true }).ToArray();
            // Two uses in three aim at a unit if there is one. The units are read anew in each
            // round, because the tools may have changed who is there.
            var place = units.Length > 0 && random.Next(3) > 0 ? units[random.Next(units.Length)].position.Value
                : new Vector2(random.Next(MapCenter.x * 2), random.Next(MapCenter.y * 2));
            for (int use = random.Next(1, 12); use > 0; use--)
            {
                tool.Use(place);
                SkipFrames(1);
            }
            tool.Stop();
            SkipFrames(8);
        }
        RunGame();
        SkipFrames(30);
    }
}
