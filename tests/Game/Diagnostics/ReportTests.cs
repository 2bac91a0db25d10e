/*
 * Checks how diagnostics get consent, write session reports and upload them. Tests about files and
 * uploads go through Start, which puts the game into a temporary folder; games started one after
 * another in a test share it and so find each other's reports and consent. Uploads go to a
 * ReportServer, whose recorded bodies are compared with the files left behind. Several checks come
 * after the game's disposal, because that writes the last report and finishes its upload. Tests
 * that drive screens or a run read the game's own Files instead.
 */
using System.Text.Json;
using Pellwicks.Tovrin.Tests.Run;
using Pellwicks.Tovrin.Tests.UiScreens;
using Report = Pellwicks.Tovrin.Diagnostics.TesterDiagnostics.Report;

namespace Pellwicks.Tovrin.Tests.Diagnostics;

public sealed class ReportTests : IDisposable
{
    private const string Collect = "-tovrinLocalDiagnostics", Send = "-tovrinAutoReportsV1", Yes = "OANKYO_USEPAK_S7_UGU";
    private const string YesButton = "예 · 동의하고 자동 전송";

    /// <summary>
    /// xUnit builds the class anew for each test case, so no case sees another's reports.
    /// </summary>
    private readonly DirectoryInfo data = Directory.CreateTempSubdirectory("tovrin-");

    public void Dispose() => data.Delete(recursive: true);

    /// <summary>
    /// The options win over the stored answer: Collect alone turns a stored NO into Local, and
    /// -tovrinNoDiagnostics beats both Collect and a stored yes. Send without Collect leaves a
    /// stored LOCAL as it is. A stored yes must match in case, or it counts as no answer. An empty
    /// command line arrives as one empty argument, since Split returns that.
    /// </summary>
    [Theory]
    [InlineData("", "", ConsentMode.Undecided)]
    [InlineData("", Yes, ConsentMode.Send)]
    [InlineData("", "oankyo_usepak_s7_ugu", ConsentMode.Undecided)]
    [InlineData(Send, "TOVRIN_REMOTE_V1_LOCAL", ConsentMode.Local)]
    [InlineData(Collect, "TOVRIN_REMOTE_V1_NO", ConsentMode.Local)]
    [InlineData(Collect + " " + Send, "", ConsentMode.Send)]
    [InlineData(Collect + " -tovrinNoDiagnostics", Yes, ConsentMode.Off)]
    public void CommandLineDecidesBeforeTheStoredChoice(string arguments, string stored, ConsentMode expected)
        => Assert.Equal(expected, TesterDiagnostics.ResolveConsentMode(arguments.Split(' '), stored));

    [Fact]
    public void WithoutConsentNothingIsWrittenButTheNo()
    {
        using var screens = new Screens();
        screens.App.Log.Error("Something went wrong.");
        screens.Press(Key.F9);
        OpenConsent(screens);
        screens.Press(Key.Escape); // too early
        // The logged error, F9 and the early Escape have left no file; the Escape after the wait
        // writes the refusal and nothing else.
        Assert.Empty(screens.App.Files.List("ErrorReports"));

        screens.Run(seconds: 0.5f);
        Assert.Empty(screens.FindFlaws());
        screens.AssertAllReached("Consent Card", "UI Language");
        screens.Press(Key.Escape);

        Assert.Equal(["ErrorReports/remote-consent-v1.txt"], screens.App.Files.List("ErrorReports"));
        // Compared byte for byte, so a byte order mark or a line end in the stored answer would
        // fail.
        Assert.Equal("TOVRIN_REMOTE_V1_NO"u8, screens.App.Files.Read("ErrorReports/remote-consent-v1.txt"));
        // Refusing leads back to the settings, with the button selected that opened the dialog.
        Assert.Equal((false, true, "Save Local Report"), (screens.Ui.Consent.IsOpen, screens.Ui.Settings.IsOpen, screens.Selected));
    }

    [Fact]
    public void AYesThatCannotBeStoredCollectsNothingAndOneWithoutAServerStaysLocal()
    {
        using var screens = new Screens();
        OpenConsent(screens);
        // Waits until the dialog takes an answer; one given right after opening is ignored.
        screens.Run(seconds: 0.6f);
        screens.App.Files.RefusesWrites = true;
        screens.Click(YesButton);
        // An answer that could not be written counts as not given: the dialog stays open and
        // nothing is collected. The same click goes through once writing works, yet delivery stays
        // off for want of a server, whatever the button says.
        Assert.Equal((true, false), (screens.Ui.Consent.IsOpen, TesterDiagnostics.IsAvailable));

        screens.App.Files.RefusesWrites = false;
        screens.Click(YesButton);
        Assert.Equal((false, true, false), (screens.Ui.Consent.IsOpen, TesterDiagnostics.IsAvailable, TesterDiagnostics.AutomaticDeliveryEnabled));
        screens.Click("Save Local Report");
        Assert.StartsWith("현재: 이 PC에만 기록 중.", screens.TextOf("Consent Details"));
        screens.Run(seconds: 0.6f);
        Assert.Contains("F9", screens.TextOf("Consent Details")); // nothing is said of sending
        // Without a server the question speaks of this PC alone, and the selection rests on the
        // refusal, so a hasty confirm agrees to nothing.
        Assert.Equal(("오류·성능 정보를 이 PC에 기록할까요?", "아니오 · 전송 없이 플레이"), (screens.TextOf("Consent Title"), screens.Selected));
    }

    [Fact]
    public void ReportTellsTheRunAndCountsOnlyRealPlay()
    {
        using var run = new TestRun(options: new() { Arguments = [Collect, "-tovrinLaunchId=1-22-333"] });
        run.Run(seconds: 3f);
        run.Begin(HeroRoleId.Zidu);
        run.Run(seconds: 3f); // two of them warm up
        run.Game.TogglePause();
        run.Run(seconds: 3f);
        run.App.Input.Tap(Key.F9);
        run.Run(seconds: 0.1f);

        var file = Assert.Single(run.App.Files.List("ErrorReports"));
        var report = Read(file);
        // The file name joins the launch id from the command line with the session id inside the
        // report.
        Assert.Equal($"session-1-22-333-{report.Session}.json", Path.GetFileName(file));
        Assert.Equal(("Paused", "Zidu", 12345, 1, false), (report.Phase, report.Role, report.Seed, report.ManualMarkers, report.CleanExit));
        Assert.Equal(ManualReportResult.Saved, run.Scene.First<TesterDiagnostics>()!.LastManualReport); // no window, so no folder opens
        // Of nine seconds, the three before the run and the three paused ones do not count, and
        // two of the three played are warm-up. That leaves one second, or 60 frames, give or take
        // two for the edges.
        Assert.InRange(report.GameplayFrames, 58, 62);
        Assert.Equal(60, report.AverageGameplayFps, tolerance: 0.1);
    }

    [Fact]
    public void InTheHeroChoiceOnlyAGuestHasAHero()
    {
        using var screens = new Screens(arguments: [Collect]);
        Assert.Equal(("HeroSelection", "None"), NextReport());
        screens.JoinFriend();
        screens.Click("Nox");
        screens.Run(seconds: 0.5f);
        Assert.Equal(("HeroSelection", "Nox"), NextReport());

        (string, string) NextReport()
        {
            // The second F9 writes to the same session file as the first; Single would fail on
            // another one.
            screens.Press(Key.F9);
            var file = screens.App.Files.Read(screens.App.Files.List("ErrorReports").Single());
            var report = JsonSerializer.Deserialize<Report>(file, JsonSerializerOptions.Web)!;
            return (report.Phase, report.Role);
        }
    }

    [Fact]
    public void AnErrorIsSavedAsSoonAsTheDiskAllowsAndSentWithoutItsWords()
    {
        using var server = new ReportServer();
        using (var game = Start([Collect, Send, .. server.Options]))
        {
            game.App.Files.RefusesWrites = true;
            game.Add<Thrower>("Ana's hero");
            // Saving is tried about once a second. The try at one second fails, at 1.6 s writing
            // is allowed but the next try is not yet due, and by 2.1 s it has happened. The report
            // read in between therefore still dates from before the error.
            game.Run(seconds: 1.1f);
            game.App.Files.RefusesWrites = false;
            game.Run(seconds: 0.5f);
            Assert.Equal(0, Read(Reports.Single()).ErrorCount); // a full disk is tried once a second, not in every frame
            game.Run(seconds: 0.5f);

            var issue = Assert.Single(Read(Reports.Single()).Issues);
            Assert.Equal(("InvalidOperationException", $"{typeof(ReportTests).FullName}.Thrower.FirstRun", 1),
                (issue.Category, issue.Method, issue.Count));
        }

        // Disposing the game has written the closing report and waited for its upload, so file and
        // server can be read without a wait.
        Assert.True(Read(Reports.Single()).CleanExit);
        Assert.Contains("\"cleanExit\":true", server.Bodies.Last());
        // "Ana" would come from the object's name, "secret" and the slash from the exception's
        // message. The pattern minds case, so the lower-case name in the path is caught through
        // the slash.
        Assert.All(server.Bodies, body => Assert.DoesNotMatch("Ana|secret|/", body));
        // A report leaves the pending folder once the server has answered with the right digest,
        // and the receipt keeps the digest of the last one.
        Assert.Empty(Pending);
        Assert.Contains(TesterAutoUpload.Digest(server.Bodies.Last()), File.ReadAllText(PathOf("AutoReceiptV1.txt")));
    }

    [Fact]
    public void LoggedTroubleIsToldApartByTheMethodThatWroteIt()
    {
        using (var game = Start([Collect]))
        {
            game.App.Files.RefusesWrites = true;
            SaveGameRepository.Save();
            SettingsPersistence.SetInt(CombatFeedback.HapticsKey, 0);
            // Writing has to work again before the game is disposed, or the two issues would not
            // reach the report read below.
            game.App.Files.RefusesWrites = false;
        }

        var issues = Read(Reports.Single()).Issues;
        Assert.Contains(issues, issue => issue is { Category: "RuntimeError", Method: "Pellwicks.Tovrin.Settings.SaveGameFileStore.TrySave" });
        Assert.Contains(issues, issue => issue is { Category: "Warning", Method: "Pellwicks.Tovrin.Settings.SettingsPersistence.Write" });
    }

    [Theory]
    [InlineData("Synthetic", 1)]
    [InlineData("LinuxPlayer", 0)]
    public void AKilledGameIsReportedOnceAtALaterStart(string platform, int sent)
    {
        using var server = new ReportServer();
        string[] arguments = [Collect, Send, .. server.Options];
        // Destroying the diagnostics' object before the game is disposed leaves a session file
        // without a clean exit, as a killed process would.
        using (var killed = Start(arguments, platform))
            killed.Scene.First<TesterDiagnostics>()!.Owner.Destroy();
        // The write times lie one day apart, so session-0 is the oldest, and all are older than
        // the killed session's file.
        for (var old = 0; old < 25; old++)
        {
            File.WriteAllText(PathOf($"session-{old}.json"), "{}");
            File.SetLastWriteTimeUtc(PathOf($"session-{old}.json"), new(2020, 1, 1 + old));
        }

        Start(arguments, platform).Dispose();
        // There were 27 files: 25 old ones, the killed session and this one. The six oldest, 0 to
        // 5, are gone, which leaves 21.
        Assert.Equal((21, false, true), (Reports.Length, File.Exists(PathOf("session-5.json")), File.Exists(PathOf("session-6.json"))));
        Start(arguments, platform).Dispose();

        // Counted after a second start, so a killed session that is sent again would give 2. On
        // LinuxPlayer the same options send nothing.
        Assert.Equal(sent, server.Bodies.Count(body => body.Contains("\"cleanExit\":false")));
    }

    [Fact]
    public void AWrongDigestKeepsTheFileForAMinuteAndDamagedFilesHoldUpNothing()
    {
        using var server = new ReportServer { AnswersWrongDigest = true };
        using var game = Start(server.Options);
        // The game was started without consent, so this queue alone talks to the server. It runs
        // on the game's clock, which moves only in Run and lets the test step through the minute's
        // wait.
        var queue = new TesterAutoUpload(new(game.App.Files), TesterAutoUpload.Endpoint!, ServerSetting.Reports!, game.App.Clock);
        Directory.CreateDirectory(PathOf("AutoPendingV1"));
        // Five of these files are broken JSON and four are empty objects; none of them may stop
        // the valid reports queued below.
        for (var i = 0; i < 9; i++)
            File.WriteAllText(PathOf($"AutoPendingV1/{i:x32}.json"), i % 2 == 0 ? "{ broken" : "{}");

        // Ten rounds of 5.9 s make 59 s, just short of the minute after which a refused upload is
        // tried again. The server has thus seen one body, and all 9 + 10 files are still pending.
        for (var i = 0; i < 10; i++) // only the first is tried
        {
            queue.Queue(new() { Session = $"f{i:x31}", BuildId = "synthetic-preflight", Platform = "Synthetic",
                UpdatedUtc = "2026-01-01T00:00:00.0000000Z" });
            FinishPass(queue);
            game.Run(seconds: 5.9f);
        }

        Assert.Equal(("AUTO REPORT: OFFLINE / RETRY QUEUED", 1, 19), (queue.Status, server.Bodies.Count, Pending.Length));

        server.AnswersWrongDigest = false;
        // Takes the clock to 60.1 s, past the wait, so a start without force is enough.
        game.Run(seconds: 1.1f);
        queue.Start(force: false);
        FinishPass(queue);
        // One pass delivers eight reports and leaves the rest: 1 + 8 = 9 bodies, and 19 - 8 = 11
        // files.
        Assert.Equal(("AUTO REPORT: SENT / NEW DATA QUEUED", 9, 11), (queue.Status, server.Bodies.Count, Pending.Length));
        Assert.Contains($"f{9:x31}", server.Bodies.ElementAt(1)); // the newest first
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the dialog said that all stays on this machine
    public void AYesIsAYesToSendingOnlyIfThereWasAServer(bool hadServer)
    {
        using var server = new ReportServer();
        // The answer given here is stored in the shared folder. The later game has no consent
        // option and goes by that answer: it collects in both cases, but sends only if a server
        // was set when the player agreed.
        using (Start(hadServer ? server.Options : []))
            Assert.True(TesterDiagnostics.SetInGameConsent(ConsentMode.Send));

        using (var later = Start(server.Options))
        {
            Assert.True(TesterDiagnostics.IsAvailable);
            later.App.Log.Error("Something went wrong.");
        }

        Assert.Equal(hadServer, !server.Bodies.IsEmpty);
    }

    [Fact]
    public void WithdrawingConsentBreaksOffARunningUpload()
    {
        using var server = new ReportServer { NeverAnswers = true };
        using var game = Start([Collect, Send, .. server.Options]);
        game.App.Log.Error("Something went wrong.");
        game.Run(seconds: 1.1f);
        // Waits in real time until the body has arrived. The server then holds back its answer, so
        // the upload is surely still running when consent is withdrawn.
        Assert.True(SpinWait.SpinUntil(() => !server.Bodies.IsEmpty, TimeSpan.FromSeconds(10)));

        TesterDiagnostics.SetInGameConsent(ConsentMode.Off);

        Assert.True(server.WasBrokenOff.Wait(TimeSpan.FromSeconds(2), TestContext.Current.CancellationToken)); // sooner than its own time-out
        Assert.False(TesterDiagnostics.IsAvailable);
    }

    [Fact]
    public void AServerWithAnotherCertificateGetsNothing()
    {
        using var server = new ReportServer();
        // The first two options name the server and leave out its fingerprint. The connection is
        // then refused before any report is sent, and the report stays pending.
        using (var game = Start([Collect, Send, .. server.Options[..2]]))
            game.App.Log.Error("Something went wrong.");

        Assert.Equal((0, 1), (server.Bodies.Count, Pending.Length));
    }

    /// <summary>
    /// 299 frames are too few to judge although each one stalled; 300 are enough. Ten stalls in
    /// 1000 frames are FREQUENT even at 60 fps, while 9 in 1000 and 2 in 300 are not. 29 fps is LOW
    /// and 30 is not. Each sample gives a single finding.
    /// </summary>
    [Theory]
    [InlineData(299, 10, 299, "INSUFFICIENT")]
    [InlineData(1000, 60, 10, "FREQUENT")]
    [InlineData(1000, 29, 9, "LOW")]
    [InlineData(300, 30, 2, "NO_FLAGS")]
    public void FindingsJudgeOnlyASampleThatIsLargeEnough(int frames, int fps, int stalls, string finding)
        => Assert.StartsWith(finding, Assert.Single(TesterDiagnostics.Analyze(
            new() { CleanExit = true, GameplayFrames = frames, AverageGameplayFps = fps, FramesOver100ms = stalls })));

    /// <summary>
    /// Four seconds at 60 fps are 240 frames, less 5 excluded ones 235; eight seconds at 25 fps are
    /// 200, less 5 again 195. Requests to exclude do not add up: of 5 and 3 the larger holds. With
    /// no frames at all P99 reads 999 ms, so an empty sample cannot pass.
    /// </summary>
    [Theory]
    [InlineData(1f / 60f, 4f, 235, true)]
    [InlineData(1f / 25f, 8f, 195, false)]
    [InlineData(1f / 60f, 0f, 0, false)]
    public void SamplerJudgesTheFramesThatWereNotExcluded(float frameSeconds, float duration, int frames, bool passes)
    {
        using var game = new TestApp(frameSeconds);
        FramePerformanceSampler.Report report = default;
        FramePerformanceSampler.ExcludeNextCaptureFrames(5);
        FramePerformanceSampler.ExcludeNextCaptureFrames(3);
        game.Add<AudioListener>().Run(FramePerformanceSampler.Measure("idle", duration, measured => report = measured));
        game.Run(duration + 1f);

        Assert.InRange(report.Frames, frames, frames + 1);
        Assert.Equal(frames > 0 ? frameSeconds * 1000f : 999f, report.P99Ms, tolerance: 0.01f);
        Assert.Equal(passes, report.Passed);
    }

    [Fact]
    public void ControllerStripCountsPressesAlsoWhileHidden()
    {
        using var run = new TestRun(options: new() { IsDevelopment = true });
        var pad = run.App.Input.ConnectGamepad("Pad");
        run.Frame();
        // The stick leans before F8 brings up the strip, so the one move it counts was made while
        // it was hidden.
        run.App.Input.Lean(pad.LeftStick, Vector2.UnitX);
        run.Run(seconds: 0.2f);
        run.App.Input.Tap(Key.F8);
        run.Run(seconds: 0.1f);

        var text = run.Scene.Find("Controller State")!.Get<UiLabel>()!.ShownText;
        Assert.Matches(@"HERO[^\n]*\nGamepads 1 / joysticks 0 .* L 1\.00,0\.00.*\nInput move 1 /", text);
    }

    /// <summary>
    /// Both lists are read from the disk at each use. GetFiles throws if its folder does not exist,
    /// so Pending needs a game or a test that has created it.
    /// </summary>
    private string[] Reports => Directory.GetFiles(PathOf(""), "session-*.json");
    private string[] Pending => Directory.GetFiles(PathOf("AutoPendingV1"));

    private string PathOf(string name) => Path.Combine(data.FullName, "ErrorReports", name);

    /// <summary>
    /// Install comes after the TestApp, since it works on the game that is current. AllowFaults
    /// lets tests log errors and throw on purpose.
    /// </summary>
    private TestApp Start(string[] arguments, string platform = "Synthetic")
    {
        var game = new TestApp(options: new() { DataFolder = data.FullName, Arguments = arguments, Platform = platform }) { AllowFaults = true };
        TesterDiagnostics.Install();
        return game;
    }

    // Never awaited: the game is current on this thread, and would stay so for the thread's next test.
    private static void FinishPass(TesterAutoUpload queue) => queue.Worker.Wait();

    /// <summary>
    /// The Web options match the camel-case names in the file, such as cleanExit, to the properties
    /// of Report.
    /// </summary>
    private static Report Read(string file) => JsonSerializer.Deserialize<Report>(File.ReadAllText(file), JsonSerializerOptions.Web)!;

    private static void OpenConsent(Screens screens)
    {
        screens.Ui.Settings.Toggle();
        screens.Frame();
        screens.Click("Save Local Report");
        Assert.True(screens.Ui.Consent.IsOpen);
    }

    private sealed class Thrower : Component
    {
        protected override void FirstRun() => throw new InvalidOperationException("/home/ana/secret.txt");
    }
}
