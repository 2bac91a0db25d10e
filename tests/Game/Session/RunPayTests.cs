using Pellwicks.Tovrin.Tests.Run;

namespace Pellwicks.Tovrin.Tests.Session;

/// <summary>Evenings of friends, told in short sentences: at which of them Ann is paid, and the seed that she still has saved in the end.</summary>
public sealed class RunPayTests : IDisposable
{
    private readonly OnlineParty party = new(players: 0, roundTripSeconds: 0.1f, loss: 0.02f);
    private readonly Dictionary<string, (OnlineParty.Member Member, string Folder)> friends = [];

    public void Dispose()
    {
        party.Dispose();
        foreach (var (_, folder) in friends.Values)
            Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("Ann saves 7. Bob hosts. Ann joins Bob. Bob begins 7. Bob loses.", "loses", 7)]
    [InlineData("Ann saves 7. Bob hosts. Bob begins 7. Ann joins Bob. Bob loses.", "loses", 7)]
    [InlineData("Ann saves 7. Bob hosts. Ann joins Bob. Bob begins 7. Ann crashes. Ann joins Bob. Bob clears 2. Bob loses.", "loses", 7)]
    [InlineData("Ann hosts. Ann begins 7. Ann clears 2. Ann leaves. Bob hosts. Ann joins Bob. Ann leaves. Bob begins 8. Ann joins Bob. Bob loses.",
        "loses", 7)]
    [InlineData("Ann hosts. Ann begins 7. Bob joins Ann. Cid joins Ann. Ann crashes. Ann joins Bob. Bob loses.", "loses", 0)]
    [InlineData("Ann hosts. Bob joins Ann. Ann begins 7. Ann crashes. Ann joins Bob. Bob leaves. Ann loses.", "loses", 0)]
    [InlineData("Ann hosts. Bob joins Ann. Cid joins Ann. Ann begins 7. Bob loses the line. Bob has a line. Ann clears 1. Ann leaves. Ann joins Bob. "
        + "Bob loses.", "loses", 7)] // in the first room
    [InlineData("Ann hosts. Bob joins Ann. Ann begins 7. Bob loses the line. Bob has a line. Ann loses. Ann plays again. Ann leaves. Bob loses. "
        + "Bob plays again. Ann joins Bob. Bob loses.", "loses loses", 315532)] // the seed that follows 7, for both of them
    [InlineData("Ann hosts. Bob joins Ann. Bob has no line. Ann begins 7. Bob loses the line. Ann leaves. Bob has a line. Ann joins Bob. Bob begins 8.",
        "", 7)]
    [InlineData("Ann hosts. Bob joins Ann. Bob has no line. Ann begins 7. Bob loses the line. Ann leaves. Bob has a line. Bob begins 7. Ann joins Bob. "
        + "Bob loses.", "loses", 7)]
    [InlineData("Ann hosts. Bob joins Ann. Cid joins Ann. Ann begins 7. Bob loses the line. Bob has a line. Ann loses. All play again. Ann clears 1. "
        + "Cid crashes. Ann leaves. Ann joins Bob. Bob loses. All play again. Bob loses.", "loses loses", 315532)]
    [InlineData("Ann hosts. Bob joins Ann. Cid joins Ann. Ann begins 7. Bob loses the line. Bob has a line. Ann loses. All play again. Ann loses. "
        + "All play again. Ann clears 1. Cid crashes. Ann leaves. Ann joins Bob. Bob loses. All play again.", "loses loses", 610965)]
    [InlineData("Ann hosts. Bob joins Ann. Ann begins 7. Ann clears 1. Bob crashes. Ann clears 1. Ann leaves. Bob hosts. Ann joins Bob. Ann leaves. "
        + "Bob begins 8. Ann joins Bob. Bob loses.", "loses", 7)]
    [InlineData("Bob hosts. Ann joins Bob. Bob begins 7. Bob loses. All play again. Bob leaves. Ann leaves. "
        + "Bob hosts. Ann joins Bob. Bob begins 7. Bob loses. All play again. Bob loses.", "loses loses loses", 0)]
    [InlineData("Bob hosts. Ann joins Bob. Cid joins Bob. Bob begins 7. Ann loses the line. Ann loses. Ann plays again. Ann leaves. Ann has a line. "
        + "Ann joins Bob. Bob loses. All play again. Bob loses.", "loses loses loses", 0)] // the first was a copy
    [InlineData("Bob hosts. Ann joins Bob. Bob begins 7. Bob leaves. Ann leaves. Bob hosts. Ann joins Bob. Bob begins 8.", "", 0)]
    [InlineData("Bob hosts. Cid joins Bob. Ann joins Bob. Bob begins 7. Ann loses the line. Ann has a line. Dan hosts. Dan begins 8. Ann joins Dan. "
        + "Ann leaves. Ann joins Bob. Bob loses.", "loses", 0)]
    [InlineData("Bob hosts. Cid joins Bob. Ann joins Bob. Bob begins 7. Bob clears 4. Bob wins. Ann leaves. Ann joins Bob. Ann loses the line. "
        + "Bob excludes Ann. All play again. Ann has a line. Ann joins Bob.", "leaves", 0)]
    public void EveryRunIsPaidOnceAndNoOtherPartyTouchesTheSavedOne(string evening, string paidAs, int savedSeed)
    {
        var (runs, paid) = (0, "");
        foreach (var sentence in evening.Split('.', StringSplitOptions.RemoveEmptyEntries))
        {
            var words = sentence.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            Play(words);
            var before = runs;
            runs = Find("Ann").Ask(static _ => HeroRoleCatalog.All.Sum(static role => MetaProgression.GetRoleRuns(role.Id)));
            paid += string.Concat(Enumerable.Repeat(words[1] + " ", runs - before));
        }

        Assert.Equal((paidAs, savedSeed), (paid.Trim(), Find("Ann").Ask(static _ => ExpeditionCheckpoint.TryLoad(out var saved) ? saved.Seed : 0)));
    }

    private void Play(string[] words)
    {
        if (words[0] == "All")
        {
            foreach (var member in party.Members)
                member.Do(static own => own.Session.SetLocalRematchReady(true));
            Wait(until: () => party.Members.All(static member => !member.Session.IsRunning || member.Game.IsUnderWay));
            return;
        }

        var friend = Find(words[0]);
        switch (string.Join(' ', words[1..]).TrimEnd("0123456789 ".ToCharArray()))
        {
            case "saves":
                Begin(friend, words[^1]);
                Clear(friend, rooms: 1);
                Restart(words[0]);
                break;
            case "hosts":
                friend.Do(static own => own.Session.StartHost());
                break;
            case "begins":
                Begin(friend, words[^1]);
                break;
            case "clears":
                Clear(friend, rooms: int.Parse(words[^1]));
                break;
            case "loses":
                friend.Do(static own => own.Game.PlayerDefeated());
                Wait(seconds: 0.5f);
                break;
            case "wins":
                Wait(until: () => !friend.Game.IsSpawnProtected);
                friend.Do(static own => own.Game.Defeat(own.Game.Enemies.Single()));
                Wait(seconds: 0.5f); // until the others know
                break;
            case "excludes Ann":
                Wait(until: () => friend.Ask(static own => own.Session.CanExcludeMissingRematchParticipants));
                friend.Do(own => own.Session.ExcludeMissingRematchParticipant(Find("Ann").UserId));
                friend.Do(static own => own.Session.ToggleLobbyLock());
                break;
            case "plays again":
                friend.Do(static own => own.Session.SetLocalRematchReady(true));
                Wait(until: () => friend.Game.IsUnderWay);
                break;
            case "loses the line":
                friend.Machine.IsCut = true;
                Wait(until: () => friend.Session is { IsIdle: true } or { IsHost: true, IsRecoveryInputLocked: false });
                break;
            case "has no line": // and does not know it yet
                friend.Machine.IsCut = true;
                break;
            case "has a line":
                friend.Machine.IsCut = false;
                break;
            case "leaves":
                friend.Do(static own => own.Session.LeaveSession());
                Wait(until: () => friend.Session.IsIdle);
                Wait(seconds: 0.5f); // until the others know
                Wait(until: () => party.Members.All(static member => !member.Session.IsRecoveryInputLocked));
                break;
            case "crashes":
                friend.Machine.IsCut = true;
                Restart(words[0]);
                Wait(seconds: 8f); // until the others notice
                break;
            case var joins:
                party.Join(friend, Find(joins.Split()[1]));
                break;
        }
    }

    private OnlineParty.Member Find(string name)
    {
        if (!friends.TryGetValue(name, out var friend))
        {
            var folder = Directory.CreateTempSubdirectory("tovrin-").FullName;
            friends[name] = friend = (party.Add(new() { DataFolder = folder }), folder);
        }

        return friend.Member;
    }

    private void Restart(string name)
    {
        var (member, folder) = friends[name];
        party.Quit(member);
        friends[name] = (party.Restart(member), folder);
    }

    private void Begin(OnlineParty.Member leader, string seed)
    {
        leader.Do(own =>
        {
            own.Game.SetRunSeed(seed);
            own.Game.SelectHero(HeroRoleId.Ridu);
        });
        Wait(seconds: 3f);
    }

    private void Clear(OnlineParty.Member leader, int rooms)
    {
        for (; rooms > 0; rooms--)
        {
            Wait(until: () => leader.Ask(static own => TestRun.StepTowardClear(own.Game)));
            leader.Do(static own => own.Game.ChooseRoute(0));
            Wait(until: () =>
            {
                foreach (var member in party.Members)
                    if (member.Game.Phase == RunPhase.BlessingChoice)
                        member.Do(static own => own.Game.ChooseBlessing(0));
                return leader.Game.IsFightOn;
            });
        }
    }

    private void Wait(float seconds)
    {
        var frames = seconds * 60f;
        Wait(until: () => --frames < 0f);
    }

    private void Wait(Func<bool> until) => party.Until(() =>
    {
        foreach (var member in party.Members)
            if (!member.Game.NetworkReplicaActive)
                member.Game.Enemies.ForEach(static enemy => enemy.Enabled = enemy.IsBoss); // the others would hurt somebody
        return until();
    }, atMost: 60f);
}
