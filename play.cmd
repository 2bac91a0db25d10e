@echo off
rem Starts the game. Options go to it: play --help
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
dotnet --list-sdks 2>nul | findstr /r "^[1-9][0-9][0-9]*\." >nul || goto missing
if not exist "%~dp0out\Game\Tovrin.dll" echo Building Tovrin. The first time takes a minute.
rem The output is named from the project: MSBuild trips over an apostrophe or a comma in an option.
dotnet publish "%~dp0src\Game" -c Release -p:PublishDir=../../out/Game/ -v quiet -nologo -clp:ErrorsOnly || goto broken
dotnet "%~dp0out\Game\Tovrin.dll" %*
set result=%errorlevel%
goto end

:missing
echo Tovrin needs the .NET SDK 10 or newer: get it from https://dotnet.microsoft.com/download, then start this again.
set result=1
goto end

:broken
echo Tovrin could not be built: the lines above say why.
set result=1

:end
rem After a double click the window would close before anybody has read what went wrong.
if not "%result%"=="0" pause
exit /b %result%
