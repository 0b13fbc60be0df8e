/*
 * Checks how the menu closes, what Escape does and when leaving the game asks first. The tests
 * drive a running game with key presses, the Closing callback of the host and buttons, and run
 * some frames after each so that views can open or close. The same ErrorView shows both messages
 * and the question whether to leave, so the tests tell them apart by text and by the Cancel
 * button. HasQuit on the host tells whether the game has really ended.
 */
using Loom.Input;
using Loom.Ui;
using Tilewake.Messages;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Ui;

public sealed class MenuTests
{
    [Fact]
    public void The_menu_closes_on_a_tap_elsewhere_unless_it_is_to_outlast_one()
    {
        using var fixture = new GameFixture().Enter();
        var menu = fixture.Get<IMenuPanelHandler>();
        var pointers = fixture.Get<Pointers>();
        menu.Enable = true;
        // This spares the menu one tap and no more: the first tap below leaves it open and the
        // second closes it.
        menu.DisableSingleAutoHide();
        tapElsewhere();
        Assert.True(menu.Enable);

        // Moves the selection back to the menu, so that selecting nothing is a change again.
        pointers.Select(menu.View);
        tapElsewhere();
        Assert.Equal((false, false), (menu.Enable, menu.View.MainPanelView.IsActive));

        // If the menu is opened and closed within one frame, its panel must not stay active
        menu.Enable = true;
        menu.Enable = false;
        fixture.Run(1);
        Assert.False(menu.View.MainPanelView.IsActive);

        void tapElsewhere()
        {
            pointers.Select(null);
            fixture.Run(30);
        }
    }

    [Fact]
    public void Escape_closes_the_menu_does_nothing_beneath_a_window_and_else_asks_to_leave()
    {
        using var fixture = new GameFixture().Enter();
        var menu = fixture.Get<IMenuPanelHandler>();
        menu.Enable = true;
        fixture.Run(20);
        // One press of Escape does one thing: it closes the menu here and must not ask in the same
        // go.
        Assert.False(asksToLeave());
        Assert.False(menu.Enable);

        fixture.Get<Loom.Signals.SignalBus>().Fire(ErrorTexts.Damaged);
        fixture.Run(2);
        Assert.False(asksToLeave());
        fixture.Get<ErrorView>().OkButton.Press();
        fixture.Run(2);
        Assert.True(asksToLeave());

        // Presses Escape for real, so a call also changes the state: it can close the menu, and
        // the last one leaves the question open.
        bool asksToLeave()
        {
            fixture.Host.Input.Pressed.Add(Key.Escape);
            fixture.Run(3);
            return fixture.Get<ConfirmationView>().IsShow;
        }
    }

    [Fact]
    public void Closing_the_window_asks_over_all_else_while_the_world_is_not_saved()
    {
        using var fixture = new GameFixture(enableTutorial: true).Enter();
        var message = fixture.Get<ErrorView>();
        string question = fixture.Get<ILocalizationProvider>().Find("message.exit.unsaved");

        // The message that the world is no longer saved
        fixture.Get<ICrashChecker>().HasExceptions = true;
        fixture.Run(5);
        string told = message.MessageText.Text;
        Assert.Equal((true, false), (message.IsShow, message.CancelButton.IsVisible));
        close();
        // Cancel must bring back the message that the question had covered, with its old text and
        // without a Cancel button.
        message.CancelButton.Press();
        fixture.Run(5);
        Assert.Equal((true, told, false), (message.IsShow, message.MessageText.Text, message.CancelButton.IsVisible));
        // The same button means two things: on the message OK merely closes it, on the question
        // below it ends the game.
        message.OkButton.Press();
        fixture.Run(5);
        Assert.Equal((false, false), (message.IsShow, fixture.Host.HasQuit));

        close();
        message.OkButton.Press();
        Assert.True(fixture.Host.HasQuit);

        // Closes the window and also checks that the question has replaced whatever was shown
        // before.
        void close()
        {
            fixture.Host.Closing!();
            fixture.Run(5);
            Assert.Equal((true, question, true), (message.IsShow, message.MessageText.Text, message.CancelButton.IsVisible));
        }
    }

    /// <summary>
    /// The pause counts from the last attempt and not from the opening of the question: 12 + 10 *
    /// 10 = 112 frames of repeated closing do not end the game, while one pause of 60 does.
    /// </summary>
    [Theory]
    // A double click, and Alt+F4 held: the first pause is longer than the others
    [InlineData(false, 3)]
    [InlineData(false, 8, 1, 60)]
    [InlineData(false, 12, 10, 10)]
    [InlineData(false, 30, 15, 10)]
    // The player has read the question, at once or after a double click
    [InlineData(true, 60)]
    [InlineData(true, 3, 60, 1)]
    public void Closing_the_window_again_ends_the_game_only_if_the_question_could_be_read(bool ends, int pause, int next = 0,
        int repeats = 0)
    {
        using var fixture = new GameFixture().Enter();
        fixture.Get<ICrashChecker>().HasExceptions = true;
        fixture.Host.Closing!();
        // The first pause comes once and then next comes repeats times, each followed by an
        // attempt. With 3, 60, 1 the attempts after the first come after 3 and after 60 more
        // frames, and the last one ends the game.
        foreach (int frames in Enumerable.Repeat(next, repeats).Prepend(pause))
        {
            fixture.Run(frames);
            fixture.Host.Closing!();
        }
        Assert.Equal(ends, fixture.Host.HasQuit);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void If_the_disk_has_filled_up_leaving_asks_and_once_there_is_room_again_it_does_not(bool byEscape)
    {
        using var fixture = new GameFixture().Enter();
        var question = fixture.Get<ErrorView>();
        fixture.Get<IProgressService>().SaveLast();
        fixture.Run(1);
        // A folder with the name of the temporary file makes writing fail
        string wall = Path.Combine(fixture.Folder, "auto_wdf" + FileUtils.Temporary);
        Directory.CreateDirectory(wall);
        leave();
        Assert.Equal((true, false), (question.IsShow, fixture.Host.HasQuit));
        question.CancelButton.Press();
        fixture.Run(5);
        // The message that the world could not be saved
        question.OkButton.Press();
        fixture.Run(5);

        // With the folder gone the file can be written again, so leaving must end the game without
        // the question.
        Directory.Delete(wall);
        leave();
        Assert.Equal((false, true), (question.IsShow, fixture.Host.HasQuit));

        void leave()
        {
            // Escape first asks in the ConfirmationView, whose OK leaves. Closing the window skips
            // that step, and from there both ways must end alike.
            if (byEscape)
            {
                fixture.Host.Input.Pressed.Add(Key.Escape);
                fixture.Run(3);
                fixture.Get<ConfirmationView>().OkButton.Press();
            }
            else fixture.Host.Closing!();
            fixture.Run(3);
        }
    }

    [Fact]
    public void In_a_new_world_all_can_be_pressed_again()
    {
        using var fixture = new GameFixture().Enter();
        var menu = fixture.Get<IMenuPanelHandler>();
        var filter = fixture.Get<IUiFilter>();
        filter.BlockAll = true;
        filter.SetFilter(-1);
        tapMenu();
        // Shows that the filter really holds the tap back. Without this the check after the new
        // world would prove nothing.
        Assert.False(menu.Enable);

        fixture.Get<IProgressService>().CreateNewWorld(() => { });
        fixture.Run(2);
        tapMenu();
        Assert.True(menu.Enable);

        void tapMenu()
        {
            // Looks the button up at each tap, so it does not rely on a node from before the new
            // world. Single throws if the name is missing or there twice.
            var button = fixture.Get<UiRoot>().Descendants().Single(node => node.Name == "[MenuView] Button - Menu");
            fixture.Click(button.Root!.ToScreen(button.Rect.center));
        }
    }
}
