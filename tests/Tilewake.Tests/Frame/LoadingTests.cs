/*
 * Checks the steps that lead from the loading screen into the game. Such a step gets a callback
 * through Do and calls it when it is finished; LoadingProcessor chains steps in this way and
 * reports their mean progress. Fakes built on R3 subjects play the consent dialog and the store,
 * so a test decides when an answer arrives. Two tests use a whole GameFixture, one for the full
 * bar and one for holding and resetting a running scene.
 */
using R3;
using Tilewake.Loading;
using Tilewake.Services;
using Tilewake.Ui.Framework;
using Tilewake.Ui.Screens;

namespace Tilewake.Tests.Frame;

public sealed class LoadingTests
{
    sealed class Step(float progress) : IProcess, IProgressable
    {
        Action? complete;

        public float Progress { get; private set; }
        public bool IsRunning => complete is not null;
        public void Do(Action complete) => this.complete = complete;

        public void End()
        {
            Progress = progress;
            var then = complete;
            // Cleared before the call, because the callback starts the next step and this one must
            // no longer count as running.
            complete = null;
            then!();
        }
    }

    [Fact]
    public void Steps_follow_each_other_and_the_bar_shows_their_mean()
    {
        Step first = new(1), second = new(1);
        var processor = new LoadingProcessor();
        Assert.Equal(0, processor.Progress);
        processor.AddProcess(first).AddProcess(second).DoProcess();
        Assert.Equal((true, false, 0f), (first.IsRunning, second.IsRunning, processor.Progress));
        first.End();
        // (1 + 0) / 2: the second step runs but adds nothing before its End.
        Assert.Equal((true, 0.5f), (second.IsRunning, processor.Progress));
        second.End();
        Assert.Equal(1, processor.Progress);
    }

    [Fact]
    public void The_full_bar_is_seen_before_the_world_is_made()
    {
        using var fixture = new GameFixture();
        var view = fixture.Get<FullScreenView>();
        int steps = 0;
        // Advances one frame at a time and counts those with a full bar, until the scene exists.
        for (; fixture.Game.Scene is null; fixture.Run(1))
            if (view is { IsShow: true, LoadingSlider.Value: 1 }) steps++;
        // A window may take up to four steps between two pictures, so the full bar must be there for at least as many
        Assert.InRange(steps, 4, 10);
    }

    sealed class Consent : IConsentDialogService
    {
        public readonly Subject<string> Failures = new();
        public readonly Subject<Unit> Loaded = new();
        public readonly Subject<bool> Answers = new();
        public bool Throws;

        public Observable<string> OnConsentLoadFailed => Failures;
        public Observable<Unit> LoadDialog() => Throws ? throw new InvalidOperationException() : Loaded;
        public Observable<bool> ShowDialog() => Answers;
    }

    [Theory]
    [InlineData("given", "goes on")]
    [InlineData("refused", "quits")]
    [InlineData("not loaded", "goes on")]
    [InlineData("broken", "goes on")]
    public void Consent_decides_whether_the_game_goes_on(string answer, string expected)
    {
        var consent = new Consent { Throws = answer == "broken" };
        var outcome = new List<string>();
        new ConsentDialogProcess(consent, () => outcome.Add("quits")).Do(() => outcome.Add("goes on"));
        if (answer == "not loaded") consent.Failures.OnNext("offline");
        // Sent in all cases. After a failed load it must not lead to a second outcome, and in the
        // broken case LoadDialog has thrown, so nobody listens.
        consent.Loaded.OnNext(default);
        if (answer is "given" or "refused") consent.Answers.OnNext(answer == "given");
        // Comparing the whole list also catches a process that ends twice.
        Assert.Equal([expected], outcome);
    }

    sealed class Review(bool isDue) : IAppReviewService
    {
        public readonly Subject<ERequestReviewStatus> Answers = new();
        public int Launches;

        public bool NeedAppReview => isDue;
        public void ReviewComplete() { }
        public Observable<ERequestReviewStatus> RequestReview() => Answers;

        public Observable<ELaunchReviewStatus> LaunchReview()
        {
            Launches++;
            // Gives no result, so a process that waited for the launch to finish would never
            // complete and the test would fail.
            return Observable.Never<ELaunchReviewStatus>();
        }
    }

    [Theory]
    [InlineData(false, null, false, 0)]
    [InlineData(true, ERequestReviewStatus.Success, false, 1)]
    [InlineData(true, ERequestReviewStatus.Success, true, 1)]
    [InlineData(true, ERequestReviewStatus.ExternalError, true, 0)]
    public void A_review_is_launched_when_it_is_due_and_the_store_is_ready(
        bool isDue, ERequestReviewStatus? answer, bool answersLate, int launches)
    {
        var review = new Review(isDue);
        var request = new RequestReviewProcess(review);
        int completed = 0;
        request.Do(() => completed++);
        // A Subject doesn't repeat its values, so the request process must keep an answer that
        // comes before the launch process exists.
        if (answer is { } early && !answersLate) review.Answers.OnNext(early);
        new LaunchReviewProcess(request, review).Do(() => completed++);
        if (answer is { } late && answersLate)
        {
            // Without an answer just one of the two processes has completed; the other waits for
            // it.
            Assert.Equal(1, completed);
            review.Answers.OnNext(late);
        }
        Assert.Equal((2, launches), (completed, review.Launches));
    }

    [Fact]
    public void The_game_of_a_scene_can_be_held_and_get_a_new_world()
    {
        using var fixture = new GameFixture().Enter();
        var scene = fixture.Game.Scene!;
        int completed = 0;
        new StopBootstrapProcess(scene).Do(() => completed++);
        var entity = fixture.Get<GameContext>().CreateEntity();
        entity.isDestroyed = true;
        fixture.Run(3);
        // The held world runs no cleaners, so the entity outlives three frames although it is
        // marked as destroyed.
        Assert.True(entity.isEnabled);
        new ResetBootstrapProcess(scene).Do(() => completed++);
        // The reset removes the entity at once, without another frame.
        Assert.Equal((false, 2), (entity.isEnabled, completed));
    }
}
